namespace Fenwaith.Game;

/// <summary>Hides vehicles that are far away, and finds out which enemies the team has spotted, each in every other frame.</summary>
public sealed partial class TankLodSpotManager : GameBehaviour, IRegistered, IBattleListener
{
    private GameManager? _battle;
    private List<VehicleController> _vehicles = [];

    public static TankLodSpotManager? Instance => Registry<TankLodSpotManager>.NewestComponent;

    /// <summary>Metres beyond which vehicles are hidden, and within which any teammate spots enemies.</summary>
    public int ViewRange { get; private set; } = 300;

    /// <summary>Whether the player's own vehicle is left as it is, because the sniper view hides it.</summary>
    public bool LeavesOwnVehicleAlone { get; set; }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Spotting;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshVehicles();

    /// <summary>Gets the list of vehicles from the current battle, which may be a new one.</summary>
    public void RefreshVehicles()
    {
        _battle = GameManager.Instance;
        _vehicles = _battle?.Vehicles.All ?? [];
    }

    public void SetViewRange(int viewRange)
    {
        ViewRange = viewRange;
        GameManager.Instance?.VehicleLabels?.MaxDistance = viewRange;
    }

    protected override void UpdateOddFrame() => HideDistantVehicles();
    protected override void UpdateEvenFrame() => SpotEnemies();

    private void HideDistantVehicles()
    {
        if (_battle?.playerCamera?.Target.OrNull() is not { } cameraTarget) return;
        // Bots fight all over the map, so their host shows all vehicles.
        var canSeeFar = BotHostSettings.Current.IsActive;
        foreach (var vehicle in _vehicles)
        {
            if (vehicle.IsGone || (LeavesOwnVehicleAlone && vehicle.IsMine)) continue;
            vehicle.Visibility.Update(isFar: !canSeeFar && !IsInViewRange(vehicle.Node, cameraTarget));
        }
    }

    private void SpotEnemies()
    {
        if (_battle?.playerCamera?.Target.OrNull() == null) return;
        foreach (var vehicle in _vehicles)
        {
            if (vehicle.IsGone) continue;
            var isVisibleToTeam = !vehicle.IsEnemy || IsSeenByTeam(vehicle); // teammates always see each other
            vehicle.IsSpotted = !vehicle.IsDestroyed && isVisibleToTeam;
        }
    }

    private bool IsSeenByTeam(VehicleController enemy)
    {
        foreach (var teammate in _vehicles)
        {
            if (teammate.IsGone || teammate.IsDestroyed || teammate.IsEnemy) continue;
            if (IsInViewRange(enemy.Node, teammate.Node)) return true;
        }
        return false;
    }

    private bool IsInViewRange(Node vehicle, Node viewer) =>
        Vector3.DistanceSquared(vehicle.Position, viewer.Position) <= ViewRange * ViewRange;
}
