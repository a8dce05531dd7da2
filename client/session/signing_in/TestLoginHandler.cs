namespace Quillmoor.Session.SigningIn;

/// <summary>Lets developers sign in with a text of their own.</summary>
public sealed class TestLoginHandler() : LoginHandler("test", "Test")
{
    public override string GetSessionData() => Token;

    public override string? GetUserID() => null;

    public override JsonObject? GetDataForStorage() => new() { ["at"] = "test", ["t"] = Token };

    public override JsonObject? GetUserInfo() => [];

    public override string? GetUserName() => Token;

    // the login window hands over the text and is done
    protected override void _Login() => _Finish(Token is not "");
}
