namespace Fenwaith.Game;

/// <summary>Lets the player answer the invitations to clans, and the requests to join their clan, that are in their inbox.</summary>
public sealed class ClanAnswers(Messenger messenger, PlayerClan clan, PlayerInbox inbox, ChatNotices notices)
{
    private readonly InvitationAnswers _invitations = new(messenger, clan);
    private PendingAnswer? _latestAnswer;

    internal JoinRequestAnswers JoinRequests { get; } = new(messenger, clan, notices);

    public void Clear() => _latestAnswer = null;

    /// <summary>Answers an invitation or a join request, and deletes it from the inbox unless it can't be answered at the moment.</summary>
    /// <param name="onResult">Called with a text that describes the result.</param>
    public void Answer(NotificationMessage note, bool isAccepted, Action<Phrase> onResult)
    {
        if (_latestAnswer is { IsPending: true } && _latestAnswer.Note.MessageID == note.MessageID) return; // a second click
        var answer = _latestAnswer = new(note, isAccepted, inbox, onResult);
        if (note.MessageCode == NoteCodes.ClanInvitation) _invitations.Process(answer);
        else if (clan.OwnMember != null) JoinRequests.Process(answer);
        else clan.Load(() => JoinRequests.Process(answer)); // the clan has to be loaded first
    }
}

/// <summary>The player's answer to a notification, until the server has replied or takes too long.</summary>
internal sealed class PendingAnswer(NotificationMessage note, bool isAccepted, PlayerInbox inbox, Action<Phrase> onResult)
{
    private double _endTime = Clock.Now + Messenger.ReplyTimeoutSeconds;

    public NotificationMessage Note => note;
    public bool IsAccepted => isAccepted;
    public bool IsPending => Clock.Now < _endTime;

    /// <summary>Deletes the notification, because the answer is final.</summary>
    public void Finish(Phrase result)
    {
        inbox.DeleteSame(note.MessageCode, note.Message);
        ShowResult(result);
    }

    /// <summary>Keeps the notification, so that the player can answer it again later.</summary>
    public void Postpone(Phrase reason)
    {
        MenuSounds.PlayError();
        ShowResult(reason);
    }

    private void ShowResult(Phrase result)
    {
        _endTime = 0;
        onResult(result);
    }
}
