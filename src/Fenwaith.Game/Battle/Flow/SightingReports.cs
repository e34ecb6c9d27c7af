namespace Fenwaith.Game;

/// <summary>Lets the announcer report enemies that come into sight, at most one every few seconds.</summary>
internal sealed class SightingReports(BattleVehicles vehicles)
{
    private const double IntervalSeconds = 5;

    private double _nextReportTime;

    /// <summary>Reports an enemy. The first report also enables simplified colliders for hidden vehicles.</summary>
    public void OnEnemySighted()
    {
        if (Clock.Now < _nextReportTime) return;
        _nextReportTime = Clock.Now + IntervalSeconds;
        if (!vehicles.MayUseSimpleColliders)
        {
            vehicles.MayUseSimpleColliders = true;
            vehicles.RefreshColliders();
        }
        BattleAnnouncer.Announce(Announcement.EnemySightedLoaded);
    }
}
