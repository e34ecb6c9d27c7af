namespace Fenwaith.Game;

/// <summary>Lets the announcer tell the player about hits on their vehicle. The more serious warnings come once per battle.</summary>
public sealed class DamageAnnouncer(HitPoints hitPoints)
{
    private const float SecondsBetweenHitWarnings = 2;

    private HealthWarning _lastWarning;
    private double _nextHitWarningTime;

    /// <summary>How few hit points the announcer has warned of.</summary>
    private enum HealthWarning { None, Low, Critical }

    /// <summary>Null until the vehicle has joined the battle. After a reconnect, the player has already heard earlier warnings.</summary>
    public Action<Announcement>? Play { get; set; }

    /// <summary>Whether the announcer has warned that at most 60 % of the hit points are left.</summary>
    public bool HasWarnedOfLowHealth => _lastWarning >= HealthWarning.Low;

    /// <summary>Whether the announcer has warned that at most 30 % of the hit points are left.</summary>
    public bool HasWarnedOfCriticalHealth => _lastWarning == HealthWarning.Critical;

    public void AnnounceHit()
    {
        if (WarnOfLowHealth() || Play == null || Clock.Now < _nextHitWarningTime) return;
        if (hitPoints.AreUsedUp || hitPoints.Current >= hitPoints.Maximum) return;
        _nextHitWarningTime = Clock.Now + SecondsBetweenHitWarnings;
        Play(Announcement.WeAreHitLoaded);
    }

    /// <returns>Whether the hit points have just become low or critical.</returns>
    public bool WarnOfLowHealth()
    {
        var warning = hitPoints switch
        {
            { AreCritical: true } => HealthWarning.Critical,
            { AreLow: true } => HealthWarning.Low,
            _ => HealthWarning.None,
        };
        if (warning <= _lastWarning) return false; // the milder warning doesn't follow the more serious one
        _lastWarning = warning;
        Play?.Invoke(warning == HealthWarning.Critical ? Announcement.hpLeft30 : Announcement.hpLeft50);
        return true;
    }
}
