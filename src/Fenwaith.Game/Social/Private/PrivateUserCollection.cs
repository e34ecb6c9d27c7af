namespace Fenwaith.Game;

/// <summary>All private talks of this run, the newest first. They outlast a battle.</summary>
public static class PrivateUserCollection
{
    private const int MostTalks = 50;

    private static readonly List<UserMessages> _talks = [];

    static PrivateUserCollection() => UserAccount.WhenPlayerLeaves(_talks.Clear);

    public static IReadOnlyList<UserMessages> UserMessages => _talks;

    public static UserMessages? Find(string nick) => _talks.Find(talk => talk.UserName == nick);

    internal static UserMessages Open(string nick, bool isSender)
    {
        var talk = new UserMessages(nick, isSender);
        _talks.RemoveAll(old => old.UserName == nick);
        _talks.Insert(0, talk);
        if (_talks.Count > MostTalks) _talks.Remove(_talks.FindLast(static old => !old.Accepted) ?? _talks[^1]);
        return talk;
    }

    internal static void RemoveUserMessage(string nick) => _talks.RemoveAll(talk => talk.UserName == nick);
}
