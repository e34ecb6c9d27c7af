namespace Fenwaith.Game;

/// <summary>An invited player, and whether they have sent a message yet.</summary>
public sealed class UserMessage(string user_name)
{
    public string UserName => user_name;
    public bool HasMessage { get; private set; }

    public void ReqievedMessage() => HasMessage = true;
}
