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

/// <summary>A social network on which players can share pictures.</summary>
public interface ISocialNetwork
{
    bool IsStarted { get; }
    bool IsSignedIn { get; }
    string UserId { get; }
    void Start(Action callback);

    /// <param name="permissions">What the game may do in the player's name, separated by commas.</param>
    void SignIn(string permissions, Action<SignInResult> callback);
    void AppActivated();
    void ReportEvent(string name, float value, string item);

    /// <param name="callback">Called with an error message, or with an empty string once the picture has been posted.</param>
    void PostMessage(string path, byte[] picture, string fileName, Action<string> callback);
}
