namespace Fenwaith.Game;

/// <summary>All private talks of this run, the newest first. They outlast a battle.</summary>
public static class PrivateUserCollection
{
    private static readonly List<UserMessages> _talks = [];

    static PrivateUserCollection() => UserAccount.WhenPlayerLeaves(_talks.Clear);

    public static IReadOnlyList<UserMessages> UserMessages => _talks;

    public static UserMessages? Find(string nick) => _talks.Find(talk => talk.UserName == nick);

    internal static UserMessages Open(string nick, bool isSender)
    {
        var talk = new UserMessages(nick, isSender);
        _talks.RemoveAll(old => old.UserName == nick);
        _talks.Insert(0, talk);
        return talk;
    }

    internal static void RemoveUserMessage(string nick) => _talks.RemoveAll(talk => talk.UserName == nick);
}
