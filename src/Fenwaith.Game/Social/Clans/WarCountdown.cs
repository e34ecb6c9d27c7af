namespace Fenwaith.Game;

/// <summary>Counts down to the next clan war, and warns the player shortly before it begins.</summary>
public sealed class WarCountdown(WarSchedule wars, WarTeam team, WarEntry entry, ChatNotices notices)
{
    /// <summary>Length of the final countdown to a clan war. It is shown in red, with a sound every few seconds.</summary>
    public const double FinalSeconds = 270;

    private const double WarLoadIntervalSeconds = 60;
    private const double SignalIntervalSeconds = 5;

    private double _nextWarLoadTime, _nextSignalTime, _manualEndTime;
    private Warning? _shownWarning;

    /// <summary>
    /// Seconds until a clan war that begins within the hour, negative once it has begun. Without such a war, the rest of the
    /// countdown that was started manually, or null if there is none.
    /// </summary>
    public double? SecondsLeft =>
        wars.CurrentWar?.SecondsLeft ?? (_manualEndTime > Clock.Now ? _manualEndTime - Clock.Now : null);

    /// <summary>Starts a countdown that belongs to no clan war.</summary>
    public void StartManually(double seconds) => _manualEndTime = Clock.Now + seconds;

    /// <summary>Called in each frame while the player is in the menu.</summary>
    public void Update()
    {
        if (!entry.IsPlayerAvailable) return;
        if (wars.CurrentWar is { SecondsLeft: > 0 } nextWar) PrepareFor(nextWar);
        else entry.Update(); // takes the player into a war that has begun
    }

    private void PrepareFor(ClanWar nextWar)
    {
        if (nextWar.SecondsLeft < FinalSeconds)
            UpdateWarning(new(nextWar.StartTime, IsTeamEmpty: team.Players.Count == 0, team.IsFighter));
        if (Clock.Now < _nextWarLoadTime) return;
        _nextWarLoadTime = Clock.Now + WarLoadIntervalSeconds;
        wars.Load(); // the war may have been cancelled
    }

    private void UpdateWarning(Warning warning)
    {
        if (_shownWarning != warning)
        {
            _shownWarning = warning;
            _nextSignalTime = Clock.Now;
            Show(warning);
        }
        if (Clock.Now < _nextSignalTime) return;
        _nextSignalTime = Clock.Now + SignalIntervalSeconds;
        MenuSounds.PlaySignal();
    }

    private void Show(Warning warning)
    {
        notices.Remove(UiText.TeamIsEmpty); // the team may no longer be empty
        if (warning.IsTeamEmpty) notices.ShowRefusal(UiText.TeamIsEmpty, NoticeTone.Bad);
        else if (warning.IsFighter) notices.Show(UiText.WarStartingSoon);
        else return;
        notices.AddUnread();
    }

    public void Clear()
    {
        _nextWarLoadTime = 0;
        _manualEndTime = 0;
        _shownWarning = null;
        entry.Clear();
    }

    /// <summary>What a warning depends on. The player is warned again when it changes.</summary>
    private readonly record struct Warning(DateTime WarTime, bool IsTeamEmpty, bool IsFighter);
}
