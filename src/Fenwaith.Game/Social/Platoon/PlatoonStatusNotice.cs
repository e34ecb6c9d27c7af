namespace Fenwaith.Game;

/// <summary>The system message in the platoon's chat that tells the player what the platoon is waiting for.</summary>
internal sealed class PlatoonStatusNotice(ChatNotices notices)
{
    private (Phrase Message, NoticeTone Tone)[] _shownMessages = [];

    public void ShowStatus(PlatoonState platoon, string teammateNick)
    {
        var readyStatus = (UiText.PlatoonIsReady, NoticeTone.Good);
        if (platoon.Stage == PlatoonStage.Separated) Show((UiText.WaitingForTeammate, NoticeTone.Neutral));
        else if (!platoon.IsReady) Show([]); // the player knows that they aren't ready
        else if (!platoon.IsTeammateReady) Show((UiText.WaitingForReady.Format(teammateNick), NoticeTone.Neutral));
        else if (platoon.IsLeader) Show(readyStatus);
        else Show(readyStatus, (UiText.WaitingForPlay.Format(teammateNick), NoticeTone.Neutral));
    }

    public void ShowStarting() => Show((UiText.PlatoonIsStarting, NoticeTone.Good));

    /// <summary>Forgets the message. The caller clears the whole chat.</summary>
    public void Reset() => _shownMessages = [];

    private void Show(params (Phrase Message, NoticeTone Tone)[] messages)
    {
        foreach (var (previousMessage, _) in _shownMessages) notices.Remove(previousMessage);
        _shownMessages = messages;
        foreach (var (message, tone) in messages) notices.Show(message, tone);
    }
}
