namespace Fenwaith.Game;

/// <summary>Sends requests to join a clan, and invitations to the player's own one. See <see cref="ClanAnswers"/> for the answers.</summary>
public sealed class ClanRecruiting(Messenger messenger, PlayerClan ownClan, NoticeBoard notices)
{
    internal static Phrase MemberLimitMessage => UiText.MemberLimitReached.Format(ClanRoles.MaxMembers);

    /// <summary>Searches for clans by tag or part of the name. An empty name finds all of them.</summary>
    public void FindClans(string name, Action<IReadOnlyList<ClanItem>> onFound) => messenger.Server?.Clans.Find(name, onFound);

    /// <summary>Sends a request to join a clan to its general and its recruiters.</summary>
    /// <param name="onResult">Called with a text that describes the result.</param>
    public void AskToJoin(ClanItem clan, Action<Phrase> onResult)
    {
        if (clan.Users.Count >= ClanRoles.MaxMembers) Refuse(UiText.ClanIsFull);
        else messenger.Server?.Clans.CheckIfCanJoin(messenger.OwnNick, onRefused: Refuse, onFree: SendRequests);

        void Refuse(Phrase reason)
        {
            MenuSounds.PlayError();
            onResult(reason);
        }

        void SendRequests()
        {
            foreach (var officer in clan.Users.Where(static user => user.CanRecruit))
                SendNote(officer.UserNick, NoteText.JoinRequest, messenger.OwnNick, LobbyCalls.ClanNoteSent);
            onResult(UiText.ClanRequestSent);
        }
    }

    public void Invite(string nick)
    {
        if (ownClan.IsFull) Refuse(MemberLimitMessage);
        else messenger.Server?.Clans.CheckIfCanJoin(nick, onRefused: Refuse, onFree: SendInvitation);

        void Refuse(Phrase reason) => notices.InOpenTab.ShowRefusal(reason);

        void SendInvitation()
        {
            SendNote(nick, NoteText.ClanInvitation, ownClan.Name, LobbyCalls.ClanInvitation);
            notices.InOpenTab.Show(UiText.WasInvitedToClan.Format(nick));
        }
    }

    /// <param name="name">The name in the notification's text: the player's own one, or that of their clan.</param>
    private void SendNote(string receiverNick, NoteText noteText, string name, LobbyCall lobbyCall) =>
        messenger.SendNote(receiverNick, noteText, name, lobbyCall, callFields: [receiverNick, ownClan.Name]);
}
