namespace Fenwaith.Game;

/// <summary>
/// Hides vehicles that are far away, enemies before the start of the battle, and the player's own vehicle in the sniper view. While a
/// vehicle is hidden, a simple collider replaces those of its parts.
/// </summary>
public sealed class VehicleVisibility(VehicleController vehicle) : Component
{
    private const float SecondsHiddenAfterTeleport = 1;

    /// <summary>Largest tilt at which a vehicle has a shadow below it, in degrees.</summary>
    private const float MaxShadowTilt = 55;

    private readonly List<Model> _models = [], _fadedModels = [];
    private readonly List<Emitter> _emitters = [];
    private Node? _culledCollider;
    private BlobShadow? _blobShadow;

    public Node? Shadow { get; private set; }

    /// <summary>The node that is switched off when the vehicle is far away.</summary>
    public Node? CulledNode => vehicle.IntactModel?.Parent;
    public bool IsHidden => CulledNode is { IsOn: false };

    /// <summary>Whether the vehicle has just spawned or teleported. It stays hidden for a moment.</summary>
    public bool HasJustTeleported { get; private set; }

    /// <summary>Opacity of the vehicle and its wreck, from 0 to 1.</summary>
    public float Opacity
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _fadedModels.Clear();
            vehicle.IntactModel?.GetBelow(_fadedModels);
            vehicle.Wreck.Model?.GetBelow(_fadedModels);
            foreach (var model in _fadedModels) model.Opacity = value;
        }
    } = 1;

    public override void OnCreated()
    {
        _culledCollider = Node.Find(vehicle.TankCulledColliderName);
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
        _blobShadow?.IsEnabled = vehicle is { AbsolutePitch: < MaxShadowTilt, AbsoluteRoll: < MaxShadowTilt };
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

    /// <summary>Hides the player's own vehicle, so that it doesn't block the view of the sniper camera.</summary>
    public void HideInSniperView()
    {
        HideModels();
        if (vehicle.typeDestroyed == DestroyType.wreck) SceneNodeUtils.DeActivate(vehicle.Wreck.Model);
        SceneNodeUtils.DeActivate(Shadow);
    }

    public void ShowAfterSniperView()
    {
        ShowModels(); // needed for a destroyed vehicle too, because its gun is about to be moved to the wreck
        if (vehicle.IsDestroyed)
        {
            Opacity = 1; // only an intact vehicle fades in
            SceneNodeUtils.Activate(vehicle.Wreck.Model);
        }
        SceneNodeUtils.Activate(Shadow);
        vehicle.Spray.Restore();
    }

    public void HideModels()
    {
        _models.Clear();
        vehicle.IntactModel?.GetBelow(_models); // collected each time, because the guns may have been replaced
        vehicle.Health.ForceField.Effect?.GetBelow(_models); // from inside the vehicle, the light of its force field would fill the screen
        _emitters.Clear();
        vehicle.IntactModel?.GetBelow(_emitters);
        vehicle.EngineFire.Flames?.GetBelow(_emitters);
        _emitters.RemoveAll(static emitter => !emitter.Loops); // hides looping effects such as exhaust and flames, but not the muzzle flash
        SetModelsEnabled(isEnabled: false);
    }

    public void ShowModels() => SetModelsEnabled(isEnabled: true);

    private void SetModelsEnabled(bool isEnabled)
    {
        foreach (var model in _models)
            if (!model.IsGone) model.IsEnabled = isEnabled;
        foreach (var emitter in _emitters)
            if (!emitter.IsGone) emitter.IsEnabled = isEnabled;
    }

    private void SetVisible(bool isVisible)
    {
        CulledNode?.IsOn = isVisible;
        Shadow?.IsOn = isVisible;
    }
}
