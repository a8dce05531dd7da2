using System.Buffers.Text;
using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Server;

/// <summary>
/// Plays the services by which people sign in elsewhere: their pages, and the server's talk with them. Whoever types a name there
/// is that person, so it works only where the setting signInStandIns is "1".
/// </summary>
sealed class SignInStandIns
{
    static readonly HashSet<string> _types = ["fb", "gg", "gpg", "gg-gpgl", "ap"];

    readonly GameServer _server;

    /// <summary>Who has signed in by a browser, by the state that his game waits for.</summary>
    readonly Dictionary<string, string> _signedIn = [];

    public SignInStandIns(GameServer server)
    {
        _server = server;
        server.Api.AddForGame("accounts/get_access_token", call => _signedIn.Remove(call.Text("sskey"), out var name)
            ? Reply.Ok().With("at", TokenOf(name)).With("idt", TokenOf(name))
            : Reply.Error("wait"));
        server.Api.AddForGame("accounts/oauth_google_code", call => _Exchange(call.Text("code")) is { } token
            ? Reply.Ok().With("authResponse", new JsonObject
            {
                ["access_token"] = token, ["jwt_token"] = token, ["id_token"] = token,
                ["sub"] = IdOf(call.Text("code")), ["name"] = call.Text("code"), ["email"] = "",
            })
            : Reply.Error("inv"));
        server.Api.AddForGame("opengraph/exchange_token", call =>
            _Exchange(call.Text("access_token").Replace("fbjwt-", "")) is { } token
                ? Reply.Ok().With("exchange_token", token)
                : Reply.Error("inv"));
        server.Api.AddForAnyone("apple_login/exchange_access_token", call =>
            _Exchange(call.Text("code")) is { } token ? Reply.Ok().With("access_token", token) : Reply.Error("inv"));
    }

    bool IsOn => _server.Deployment.Get("signInStandIns") == "1";

    /// <summary>The account's id at the service.</summary>
    public static string IdOf(string name) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(name)))[..12];

    /// <summary>Proves that somebody has signed in under a name.</summary>
    public string TokenOf(string name) => Base64Url.EncodeToString(Encoding.UTF8.GetBytes(name)) + "." + _Sign(name);

    /// <summary>Checks the parts of a login string, "type:id", "proof" and "more".</summary>
    public bool IsProved(string[] parts)
    {
        var login = parts[0].Split(':', 2);
        return IsOn && login.Length == 2 && _types.Contains(login[0])
            && parts.Skip(1).Any(token => _NameOf(token) is { } name && IdOf(name) == login[1]);
    }

    public void MapTo(WebApplication app)
    {
        _MapPages(app, "/oauth/authorize", "/api/accounts/facebook_redirect", "fb");
        _MapPages(app, "/o/oauth2/v2/auth", "/api/accounts/google_redirect", "gg");
        app.MapGet("/me", _TellAsync);
        app.MapGet("/oauth2/v1/userinfo", _TellAsync);
    }

    /// <summary>The page that asks for a name, and the one that takes it.</summary>
    void _MapPages(WebApplication app, string page, string answer, string type)
    {
        app.MapGet(page, context => _ShowAsync(context, $"""
            <form action="{answer}"><input type="hidden" name="state" value="{WebUtility.HtmlEncode(context.Request.Query["state"])}">
            <h1>Who signs in?</h1><input name="code" value="Robin" autofocus> <button>Sign in</button></form>
            """));
        app.MapGet(answer, context =>
        {
            var (state, name) = (context.Request.Query["state"].ToString(), context.Request.Query["code"].ToString());
            var isGood = IsOn && name.Length is > 0 and <= 100 && state.StartsWith(type + ":", StringComparison.Ordinal);
            if (isGood) _server.Run(() => _signedIn[state] = name);
            return _ShowAsync(context, isGood ? "<h1>Signed in</h1><p>You can go back to the game.</p>" : "<h1>That didn't work</h1>");
        });
    }

    Task _TellAsync(HttpContext context)
    {
        var answer = IsOn && _NameOf(context.Request.Query["access_token"].ToString()) is { } name
            ? new JsonObject { ["id"] = IdOf(name), ["name"] = name, ["email"] = "" }
            : new JsonObject { ["error"] = "Who is that?" };
        context.Response.ContentType = "application/json";
        return context.Response.WriteAsync(answer.ToJsonString());
    }

    Task _ShowAsync(HttpContext context, string content)
    {
        if (!IsOn)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return Task.CompletedTask;
        }
        context.Response.ContentType = "text/html; charset=utf-8";
        return context.Response.WriteAsync(
            $"<!doctype html><title>Sign in</title><body style=\"font:18px sans-serif;margin:3em\">{content}");
    }

    /// <summary>A code is the name itself, or a token that was given out for it.</summary>
    string? _Exchange(string code) => !IsOn || code == "" ? null : TokenOf(_NameOf(code) ?? code);

    string? _NameOf(string token)
    {
        var parts = token.Split('.');
        if (parts.Length != 2 || !Base64Url.IsValid(parts[0])) return null;
        var name = Encoding.UTF8.GetString(Base64Url.DecodeFromChars(parts[0]));
        var isSigned = CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(_Sign(name)), Encoding.ASCII.GetBytes(parts[1]));
        return isSigned ? name : null;
    }

    string _Sign(string name)
    {
        var key = Encoding.UTF8.GetBytes(_server.Deployment.DeviceLoginKey);
        return Convert.ToHexStringLower(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes("sign-in " + name)));
    }
}
