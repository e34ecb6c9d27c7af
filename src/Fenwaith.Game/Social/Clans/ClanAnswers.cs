using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Answers invitations to clans, and requests to join the player's clan. A request goes to several officers, but only one of them answers
/// it.
/// </summary>
public static class ClanAnswers
{
    private const string AcceptedReply = "INV_ACCEPTED", DeclinedReply = "INV_NOT_ACCEPTED";

    /// <summary>The notification that is being answered, and until when further clicks on it are ignored.</summary>
    private static (string NoteId, double EndTime) _pendingAnswer = ("", 0);

    internal static void Reset() => _pendingAnswer = ("", 0);

    /// <summary>
    /// Answers an invitation or a join request in the inbox. The notification is deleted, unless it can't be answered at the moment.
    /// </summary>
    /// <param name="onResult">Called with a text that describes the result.</param>
    public static void Answer(NotificationMessage note, bool isAccepted, Action<Phrase> onResult)
    {
        if (_pendingAnswer.NoteId == note.MessageID && Clock.Now < _pendingAnswer.EndTime) return;
        _pendingAnswer = (note.MessageID, Clock.Now + ClanManager.ReplyTimeoutSeconds);
        var onRefused = ChatNotices.WithRefusalSound(ReportResult);
        if (note.MessageCode == NoteCodes.ClanInvitation) AnswerInvitation(note, isAccepted, onRefused, Finish);
        else if (ClanManager.MyUser != null) AnswerRequest(note.FromNick, isAccepted, onRefused, Finish);
        else ClanManager.Setup(() => AnswerRequest(note.FromNick, isAccepted, onRefused, Finish)); // the clan has to be loaded first

        void Finish(Phrase result)
        {
            NotificationController.DeleteSameNotifications(note.MessageCode, note.Message);
            ReportResult(result);
        }

        void ReportResult(Phrase result)
        {
            _pendingAnswer = ("", 0);
            onResult(result);
        }
    }

    private static void AnswerInvitation(NotificationMessage note, bool isAccepted, Action<Phrase> onRefused, Action<Phrase> onFinished)
    {
        var (backEnd, ownNick) = (BackEndManager.Instance, ChatManager.OwnName);
        var clanName = NoteText.ClanInvitation.FindName(note.Message) ?? "";
        if (ClanManager.HasClan && clanName == ClanManager.ClanNameString)
        {
            onFinished(UiText.YouAreInThisClan); // the player has already accepted, but the server's reply was lost
            return;
        }
        if (!isAccepted)
        {
            ClanManager.SendNote(
                note.FromNick, NoteText.InvitationRejected, ownNick, LobbyCalls.SendNotAcceptClanInvitation, ownNick, clanName);
            onFinished(UiText.ReplyWasSent);
            return;
        }
        backEnd?.Clans.CheckIfCanJoin(ownNick, onRefused, () => backEnd.Clans.CountMembers(clanName, memberCount =>
        {
            if (memberCount == null) onFinished(UiText.ClanIsDisbanded);
            else if (memberCount >= ClanManager.MAXPlayerInClan) onRefused(ClanManager.MemberLimitMessage);
            else backEnd.Clans.AddMember(clanName, ownNick, _ => ClanManager.Setup(ReportMembership));
        }));

        void ReportMembership()
        {
            if (!ClanManager.HasClan)
            {
                onFinished(UiText.InvitationExpired);
                return;
            }
            ClanManager.SendNote(note.FromNick, NoteText.InvitationAccepted, ownNick, LobbyCalls.AcceptClanInvitation, ownNick, clanName);
            onFinished(UiText.YouJoinedClan.Format(clanName));
        }
    }

    private static void AnswerRequest(string nick, bool isAccepted, Action<Phrase> onRefused, Action<Phrase> onFinished)
    {
        var backEnd = BackEndManager.Instance;
        var isOfficer = ClanManager.MyUser is { CanISendClanInvitation: true }; // may have changed since the request arrived
        if (!isOfficer) onFinished(UiText.RequestExpired);
        else if (ClanManager.HasMember(nick)) onFinished(UiText.PlayerIsInYourClan);
        else if (!isAccepted)
        {
            ClanManager.SendNote(nick, NoteText.JoinRequestRejected, ClanManager.ClanNameString, LobbyCalls.ClanNotAcceptUserRequest);
            NotifyMembers(nick, DeclinedReply);
            MenuManager.Instance?.PlayAudioNegative();
            onFinished(UiText.ReplyWasSent);
        }
        else if (ClanManager.Users.Count >= ClanManager.MAXPlayerInClan) onRefused(ClanManager.MemberLimitMessage);
        else
        {
            backEnd?.Clans.CheckIfCanBeInvited(nick, onRefused, onFinished, () =>
                backEnd.Clans.AddMember(ClanManager.ClanNameString, nick, _ => ClanManager.Setup(ReportMembership)));
        }

        void ReportMembership()
        {
            if (!ClanManager.HasMember(nick))
            {
                onFinished(UiText.RequestExpired);
                return;
            }
            ClanManager.SendNote(nick, NoteText.JoinRequestAccepted, ClanManager.ClanNameString, LobbyCalls.ClanAcceptUserRequest);
            NotifyMembers(nick, AcceptedReply);
            onFinished(UiText.PlayerJoinedClan.Format(nick));
        }
    }

    private static void NotifyMembers(string nick, string reply)
    {
        ChatManager.Instance?.Call(LobbyCalls.ClanInvitationDone, Records.Join(Separator.Field, nick, reply));
        if (reply == DeclinedReply) ChatNotices.Show(UiText.RequestDeclined.Format(nick), ActualChatPanel.Clan);
    }

    /// <summary>Called when another officer has answered a request to join the clan.</summary>
    internal static void OnRequestAnswered(string nick, string reply)
    {
        if (reply != DeclinedReply || ClanManager.MyUser is not { CanISeeNotification: true }) return;
        ChatNotices.Show(UiText.RequestDeclined.Format(nick), ActualChatPanel.Clan);
    }
}
