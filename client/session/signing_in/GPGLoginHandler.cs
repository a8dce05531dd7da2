namespace Quillmoor.Session.SigningIn;

/// <summary>Signs in with the games account of a phone: silently if that is possible.</summary>
public sealed class GPGLoginHandler() : ProviderLoginHandler("gpg", "Google Play Games")
{
    const double LongestWait = 15;

    /// <summary>Answers to an earlier question don't count.</summary>
    int _question;

    public override bool IsAvailable => PlatformServices.PlayGames is not null;

    public override void OnRestoreAuth() => PlatformServices.Social?.Authenticate(null);

    protected override void _SignIn() => _Ask(isSilent: true, isSignedIn =>
    {
        if (isSignedIn)
        {
            _HandleLoginResult();
            return;
        }
        _SetStatus("Requesting Authorisation...");
        _Ask(isSilent: false, _ => _HandleLoginResult());
    });

    void _Ask(bool isSilent, Action<bool> answer)
    {
        var question = ++_question;
        PlatformServices.PlayGames!.SignIn(isSilent, isSignedIn =>
        {
            if (question != _question) return;
            _question++;
            answer(isSignedIn);
        });
        if (question == _question) MainSteps.Run(async life =>
        {
            await GameClock.Main.Real.Wait(LongestWait, life);
            if (question != _question || PlatformServices.PlayGames!.IsSignedIn) return;
            _question++;
            _Finish(false);
        });
    }

    void _HandleLoginResult()
    {
        if (!PlatformServices.PlayGames!.IsSignedIn)
        {
            _Finish(false);
            return;
        }
        _SetStatus("Requesting Authentication Code...");
        PlatformServices.PlayGames.GetServerCode(code =>
        {
            if (code is "") _Finish(false);
            else _ExchangeToken(code);
        });
    }

    void _ExchangeToken(string code)
    {
        _SetStatus("Confirming Authentication Info...");
        IO.Api("accounts/oauth_google_code", new() { ["code"] = code, ["include_play_games_player_data"] = "1" }, reply =>
        {
            var proof = reply.json?["authResponse"] as JsonObject;
            if (proof is not null)
            {
                (Token, IdToken) = (proof.Text("access_token", Token), proof.Text("jwt_token", IdToken));
                UserData = PlatformServices.PlayGames!.Player;
            }
            _Finish(proof is not null);
        }, User.Signed);
    }
}
