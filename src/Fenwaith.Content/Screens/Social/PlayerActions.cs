namespace Fenwaith.Content;

/// <summary>Invites a selected player to a platoon or a private chat, and opens the tab for it.</summary>
internal sealed class PlayerActions(
    SocialPage page, UserList conversations, PrivateChats privateChats, PlatoonInvitations platoonInvitations)
{
    public void InviteToPlatoon(string nick)
    {
        platoonInvitations.Invite(nick);
        page.Open(ChatTab.Platoon);
    }

    public void StartPrivateChat(string nick)
    {
        privateChats.Request(nick);
        conversations.SelectPlayer(nick);
        page.Open(ChatTab.Private);
    }
}
