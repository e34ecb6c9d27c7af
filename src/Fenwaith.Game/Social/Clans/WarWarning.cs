namespace Fenwaith.Game;

/// <summary>Warns the player during the last minutes before a clan war, with a message and a repeated sound.</summary>
internal sealed class WarWarning(WarTeam team)
{
    private const double SignalIntervalSeconds = 5;

    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.BrigadeBattle);
    private Content? _shownContent;
    private double _nextSignalTime;

    /// <summary>Called in each frame during the last minutes before the war.</summary>
    public void Update(BrigadeWar war)
    {
        var content = new Content(war.ServerWarTime, IsTeamEmpty: team.Players.Count == 0, team.IsFighter);
        if (_shownContent != content)
        {
            _shownContent = content;
            _nextSignalTime = Clock.Now;
            Show(content);
        }
        if (Clock.Now < _nextSignalTime) return;
        _nextSignalTime = Clock.Now + SignalIntervalSeconds;
        MenuSounds.PlaySignal();
    }

    private void Show(Content content)
    {
        _notices.Remove(UiText.TeamIsEmpty); // the team may no longer be empty
        if (content.IsTeamEmpty) _notices.ShowRefusal(UiText.TeamIsEmpty, NoticeTone.Bad);
        else if (content.IsFighter) _notices.Show(UiText.WarStartingSoon);
        else return;
        _notices.AddUnread();
    }

    public void Clear() => _shownContent = null;

    /// <summary>What the player has been told about an upcoming war. They are told again when it changes.</summary>
    private readonly record struct Content(DateTime WarTime, bool IsTeamEmpty, bool IsFighter);
}
