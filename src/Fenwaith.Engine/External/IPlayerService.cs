namespace Fenwaith.Engine;

/// <param name="Error">Why the player couldn't be signed in; empty if there is no reason to show.</param>
public readonly record struct SignInResult(bool IsSignedIn, string Error = "");

public interface IPlayerService
{
    string UserId { get; }
    string UserName { get; }
    void Activate();
    void SignIn(Action<SignInResult> callback);
}
