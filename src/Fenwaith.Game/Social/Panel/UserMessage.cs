namespace Fenwaith.Game;

/// <summary>Somebody with whom a talk may begin, and whether he has written.</summary>
public sealed class UserMessage(string user_name)
{
    public string UserName => user_name;
    public bool HasMessage { get; private set; }

    public void ReqievedMessage() => HasMessage = true;
}
