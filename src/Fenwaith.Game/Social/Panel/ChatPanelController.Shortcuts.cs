namespace Fenwaith.Game;

// Shortcuts to what the tabs show.
public sealed partial class ChatPanelController
{
    /// <summary>Updates the lists of players in all tabs.</summary>
    public void RefreshAllList()
    {
        var lists = new List<UserList>();
        foreach (var tab in Tabs.Values) tab.Content.GetBelow(lists);
        foreach (var list in lists) list.Refresh();
    }

    /// <summary>Adds a private chat with a player to the list, unless there already is one.</summary>
    public static void PastePrivateUser(string nick)
    {
        if (Social.Instance.PrivateChats.Find(nick) == null) Social.Instance.PrivateChats.Open(nick, isSender: true);
    }
}
