namespace Fenwaith.Game;

/// <summary>
/// Hides vehicles that are far away, and enemies before the start of the battle. While a vehicle is hidden, a simple collider replaces
/// those of its parts.
/// </summary>
public sealed class VehicleVisibility(VehicleController vehicle) : Component
{
    private const float SecondsHiddenAfterTeleport = 1;
    private const float MaxShadowTilt = 55; // largest tilt at which a vehicle has a shadow below it, in degrees

    private Node? _simpleCollider; // replaces the colliders of the vehicle's parts while these are hidden
    private BlobShadow? _shadowModel;
    public Node? Shadow { get; private set; }

    /// <summary>The node that is switched off while the vehicle is hidden.</summary>
    public Node? CulledNode => vehicle.IntactModel?.Parent;
    public bool IsHidden => CulledNode is { IsOn: false };

    /// <summary>Whether the vehicle has just arrived in the battle or teleported. It stays hidden for a moment.</summary>
    public bool HasJustTeleported { get; private set; }

    public override void OnCreated()
    {
        _simpleCollider = Node.Find(vehicle.NodeNames.CulledCollider);
        if (_simpleCollider != null) _simpleCollider.IsOn = false;
        else Log.Error("Failed to find tankCulledCollider");
        Shadow = CulledNode?.Parent?.Find("BlobShadow");
        if (Shadow == null) Log.Error("Failed to find blobshadow");
        _shadowModel = Shadow?.Get<BlobShadow>();
    }

    /// <summary>Shows or hides the vehicle. Called every other frame.</summary>
    /// <param name="isFar">Whether the vehicle is too far away to be seen. Doesn't apply to bots that this machine simulates.</param>
    public void Update(bool isFar)
    {
        _shadowModel?.IsEnabled = !vehicle.Tilt.IsSteeperThan(MaxShadowTilt);
        if (HasJustTeleported || vehicle.IsDestroyed) return;
        var isHiddenUntilStart = vehicle.IsEnemy && vehicle.Battle is not { IsGameStarted: true };
        var isVisible = !isHiddenUntilStart && (vehicle.IsLocalBot || !isFar);
        SetVisible(isVisible);
        if (vehicle.EngineFire.IsBurning) vehicle.EngineFire.Flames?.IsOn = isVisible;
        RefreshCollider();
    }

    public void RefreshCollider()
    {
        var isSimple = IsHidden && !vehicle.IsDestroyed && vehicle.Battle is { IsCanTurnCullOn: true };
        _simpleCollider?.IsOn = isSimple;
    }

    public void HideAfterTeleport()
    {
        HasJustTeleported = true;
        SetVisible(isVisible: false);
        RunAfter(SecondsHiddenAfterTeleport, () => HasJustTeleported = false);
    }

    private void SetVisible(bool isVisible)
    {
        CulledNode?.IsOn = isVisible;
        Shadow?.IsOn = isVisible;
    }
}
