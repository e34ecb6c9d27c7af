namespace Fenwaith.Game;

/// <summary>Lets the announcer comment on new enemies, on the player's kills and on the result of the battle.</summary>
public sealed class BattleCommentary : Component, IBattleListener
{
    private const float ResultAfterFlagSeconds = 2; // the comment on the captured flag comes first
    private const double SightingIntervalSeconds = 5;

    private readonly HashSet<VehicleController> _visibleEnemies = [];
    private List<VehicleController> _vehicles = [];
    private GameManager? _battle;
    private double _nextSightingTime; // before this time, no enemy is announced

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnLateFrame()
    {
        if (_battle is not { } battle) return;
        foreach (var vehicle in _vehicles)
        {
            if (vehicle.IsGone || vehicle.IsDestroyed) continue;
            var hasComeIntoSight = UpdateVisibility(vehicle);
            if (hasComeIntoSight) AnnounceEnemy(battle);
        }
    }

    private void AnnounceEnemy(GameManager battle)
    {
        if (Clock.Now < _nextSightingTime) return;
        _nextSightingTime = Clock.Now + SightingIntervalSeconds;
        battle.Vehicles.AllowSimpleColliders(); // saves time. Until now, all vehicles had exact colliders
        BattleAnnouncer.Announce(Announcement.EnemySightedLoaded);
    }

    /// <summary>Remembers whether an enemy is visible.</summary>
    /// <returns>Whether the enemy has just come into sight.</returns>
    private bool UpdateVisibility(VehicleController vehicle)
    {
        if (vehicle is { IsSpotted: true, IsEnemy: true }) return _visibleEnemies.Add(vehicle);
        _visibleEnemies.Remove(vehicle);
        return false;
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Screen;

    /// <summary>Enemies that are already visible when the list changes aren't announced.</summary>
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles)
    {
        _vehicles = vehicles;
        foreach (var vehicle in vehicles) _ = UpdateVisibility(vehicle);
    }

    /// <summary>Comments on a kill, except on that of the last enemy, which is followed by the victory.</summary>
    void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        if (shooter is not { IsMine: true } || _battle is not { } battle) return;
        var isLastEnemy = battle.Vehicles.FindLivingEnemies().Count == 0;
        if (!isLastEnemy) BattleAnnouncer.Announce(Announcement.KilledEnemy);
    }

    void IBattleListener.OnBattleEnded(GameResultEnum result)
    {
        if (result is not (GameResultEnum.Victory or GameResultEnum.Defeat)) return;
        if (AudioController.Instance is not { } announcer) return;
        var isVictory = result == GameResultEnum.Victory;
        if (!IsDecidedByFlag(result))
        {
            announcer.Play(isVictory ? Announcement.Victory : Announcement.Defeat);
            return;
        }
        var announcement = isVictory ? Announcement.VictoryVoiceWithFlag : Announcement.DefeatVoiceWithFlag;
        RunAfter(ResultAfterFlagSeconds, () => announcer.Play(announcement));
    }

    private static bool IsDecidedByFlag(GameResultEnum result) =>
        CtfManager.Instance is { Flags.IsEmpty: false } flagBattle && flagBattle.CtfGameResult == result;
}
