namespace Fenwaith.Game;

/// <summary>
/// Hides vehicles that are far away, and enemies before the start of the battle. While a vehicle is hidden, a simple collider replaces
/// those of its parts.
/// </summary>
public sealed class VehicleVisibility(VehicleController vehicle) : Component
{
    private const float SecondsHiddenAfterTeleport = 1;

    /// <summary>Largest tilt at which a vehicle has a shadow below it, in degrees.</summary>
    private const float MaxShadowTilt = 55;

    private Node? _culledCollider;
    private BlobShadow? _blobShadow;

    public Node? Shadow { get; private set; }

    /// <summary>The node that is switched off when the vehicle is far away.</summary>
    public Node? CulledNode => vehicle.IntactModel?.Parent;
    public bool IsHidden => CulledNode is { IsOn: false };

    /// <summary>Whether the vehicle has just spawned or teleported. It stays hidden for a moment.</summary>
    public bool HasJustTeleported { get; private set; }

    public override void OnCreated()
    {
        _culledCollider = Node.Find(vehicle.NodeNames.CulledCollider);
        if (_culledCollider != null) _culledCollider.IsOn = false;
        else Log.Error("Failed to find tankCulledCollider");
        Shadow = CulledNode?.Parent?.Find("BlobShadow");
        if (Shadow == null) Log.Error("Failed to find blobshadow");
        _blobShadow = Shadow?.Get<BlobShadow>();
    }

    /// <summary>Shows or hides the vehicle. Called every other frame.</summary>
    /// <param name="isFar">Whether the vehicle is too far away to be seen.</param>
    public void Update(bool isFar)
    {
        _blobShadow?.IsEnabled = !vehicle.Tilt.IsSteeperThan(MaxShadowTilt);
        if (HasJustTeleported || vehicle.IsDestroyed) return;
        var isHiddenUntilStart = vehicle.IsEnemy && vehicle.gameManager is not { IsGameStarted: true };
        var isVisible = !isHiddenUntilStart && (vehicle.IsAI || !isFar);
        SetVisible(isVisible);
        if (vehicle.EngineFire.IsBurning) vehicle.EngineFire.Flames?.IsOn = isVisible;
        RefreshCollider();
    }

    public void RefreshCollider() =>
        _culledCollider?.IsOn = IsHidden && !vehicle.IsDestroyed && vehicle.gameManager is { IsCanTurnCullOn: true };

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
