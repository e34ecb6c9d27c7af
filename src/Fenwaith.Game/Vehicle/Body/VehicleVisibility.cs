namespace Fenwaith.Game;

/// <summary>Hides vehicles that are far away, and enemies before the start of the battle. A simple collider replaces theirs.</summary>
public sealed class VehicleVisibility(VehicleController vehicle) : Component
{
    private const float SecondsHiddenOnArrival = 1;
    private const float MaxShadowTilt = 55; // largest tilt at which a vehicle has a shadow below it, in degrees

    private Node? _simpleCollider; // replaces the colliders of the vehicle's parts while these are hidden
    private BlobShadow? _shadowModel;

    /// <summary>The shadow below the vehicle, which is hidden with it. Also disabled while the vehicle lies on its side.</summary>
    public Node? Shadow { get; private set; }

    /// <summary>The node that is switched off while the vehicle is hidden.</summary>
    public Node? ModelRoot => vehicle.IntactModel?.Parent;
    public bool IsHidden => ModelRoot is { IsOn: false };

    public bool HasJustArrived { get; private set; }

    public override void OnCreated()
    {
        _simpleCollider = Node.Find(vehicle.NodeNames.SimpleCollider);
        if (_simpleCollider != null) _simpleCollider.IsOn = false;
        else Log.Error("Failed to find tankCulledCollider");
        Shadow = ModelRoot?.Parent?.Find("BlobShadow");
        if (Shadow == null) Log.Error("Failed to find blobshadow");
        _shadowModel = Shadow?.Get<BlobShadow>();
    }

    /// <summary>Shows or hides the vehicle. Called every other frame.</summary>
    /// <param name="isFar">Whether the vehicle is too far away to be seen. Doesn't apply to bots that this machine simulates.</param>
    public void Update(bool isFar)
    {
        _shadowModel?.IsEnabled = !vehicle.Tilt.IsSteeperThan(MaxShadowTilt);
        if (HasJustArrived || vehicle.IsDestroyed) return;
        var isHiddenUntilStart = vehicle.IsEnemy && vehicle.Battle is not { IsGameStarted: true };
        var isVisible = !isHiddenUntilStart && (vehicle.IsLocalBot || !isFar);
        SetVisible(isVisible);
        if (vehicle.EngineFire.IsBurning) vehicle.EngineFire.Flames?.IsOn = isVisible;
        RefreshCollider();
    }

    public void RefreshCollider()
    {
        var isSimple = IsHidden && !vehicle.IsDestroyed && vehicle.Battle is { Vehicles.MayUseSimpleColliders: true };
        _simpleCollider?.IsOn = isSimple;
    }

    /// <summary>Hides a vehicle that has teleported, or arrived in the battle, for a second.</summary>
    public void HideOnArrival()
    {
        HasJustArrived = true;
        SetVisible(isVisible: false);
        RunAfter(SecondsHiddenOnArrival, () => HasJustArrived = false);
    }

    private void SetVisible(bool isVisible)
    {
        ModelRoot?.IsOn = isVisible;
        Shadow?.IsOn = isVisible;
    }
}
