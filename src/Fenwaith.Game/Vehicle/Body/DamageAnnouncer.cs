namespace Fenwaith.Game;

/// <summary>
/// Lets the announcer tell the player that their vehicle has been hit. Each of the more serious warnings comes once per battle.
/// </summary>
public sealed class DamageAnnouncer(VehicleController vehicle, HitPoints hitPoints)
{
    private const float SecondsBetweenHitWarnings = 2;

    private HealthWarning _lastWarning;
    private bool _isHitWarningPaused;

    /// <summary>How few hit points the announcer has warned of.</summary>
    private enum HealthWarning { None, Low, Critical }

    /// <summary>Whether the announcer has warned that at most 60 % of the hit points are left.</summary>
    public bool HasWarnedOfLowHealth => _lastWarning >= HealthWarning.Low;

    /// <summary>Whether the announcer has warned that at most 30 % of the hit points are left.</summary>
    public bool HasWarnedOfCriticalHealth => _lastWarning == HealthWarning.Critical;

    /// <param name="isSilent">Whether the announcer says nothing. After a reconnect, the player has already heard the warnings.</param>
    public void AnnounceHit(bool isSilent)
    {
        if (AnnounceHealth(isSilent) || isSilent || _isHitWarningPaused) return;
        if (hitPoints.AreUsedUp || hitPoints.Current >= hitPoints.Maximum) return;
        AudioController.Instance?.Play(Announcement.WeAreHitLoaded);
        _isHitWarningPaused = true;
        vehicle.RunAfter(SecondsBetweenHitWarnings, () => _isHitWarningPaused = false);
    }

    /// <inheritdoc cref="AnnounceHit"/>
    /// <returns>True if the hit points have just become low or critical, even if the announcer stays silent.</returns>
    public bool AnnounceHealth(bool isSilent)
    {
        var warning = hitPoints.AreCritical ? HealthWarning.Critical : hitPoints.AreLow ? HealthWarning.Low : HealthWarning.None;
        if (warning <= _lastWarning) return false; // the milder warning doesn't follow the more serious one
        _lastWarning = warning;
        if (isSilent) return true;
        if (warning == HealthWarning.Critical) AudioController.Instance?.Play(Announcement.hpLeft30);
        else AudioController.Instance?.Play(Announcement.hpLeft50);
        return true;
    }
}
