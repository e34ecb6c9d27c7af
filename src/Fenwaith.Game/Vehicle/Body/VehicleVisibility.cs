namespace Fenwaith.Game;

/// <summary>
/// Hides vehicles that are far away, enemies before the start of the battle, and the player's own vehicle in the sniper view. A simple
/// collider replaces the parts of a hidden vehicle.
/// </summary>
public sealed class VehicleVisibility(VehicleController vehicle) : Component
{
    private const float SecondsHiddenAfterJump = 1;

    /// <summary>Degrees. A vehicle that tilts more has no shadow below it.</summary>
    private const float MostTiltWithShade = 55;

    private readonly List<Model> _models = [], _clear = [];
    private readonly List<Emitter> _emitters = [];
    private Node? _farCollider;
    private GroundShade? _shadeLook;

    /// <summary>The intact model.</summary>
    public Node? Whole { get; set; }

    /// <summary>The model that replaces the intact one when the vehicle is destroyed.</summary>
    public Node? Wreck { get; set; }
    public Node? Shade { get; private set; }

    /// <summary>The node that is switched off when the vehicle is far away.</summary>
    public Node? Group => Whole?.Parent;
    public bool IsHidden => Group is { IsOn: false };

    /// <summary>Whether the vehicle has just spawned or teleported. It stays hidden for a moment.</summary>
    public bool IsJumping { get; private set; }

    /// <summary>Below 1 the vehicle and its wreck are transparent.</summary>
    public float Opacity
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _clear.Clear();
            Whole?.GetBelow(_clear);
            Wreck?.GetBelow(_clear);
            foreach (var model in _clear) model.Opacity = value;
        }
    } = 1;

    public override void Created()
    {
        _farCollider = Node.Find(vehicle.TankCulledColliderName);
        if (_farCollider != null) _farCollider.IsOn = false;
        else FWDebug.LogError("Failed to find tankCulledCollider");
        Shade = Group?.Parent?.Find("BlobShadow");
        if (Shade == null) FWDebug.LogError("Failed to find blobshadow");
        _shadeLook = Shade?.Get<GroundShade>();
    }

    /// <summary>Shows or hides the vehicle. Called every other frame.</summary>
    /// <param name="isFar">Whether the vehicle is too far away to be seen.</param>
    public void Update(bool isFar)
    {
        _shadeLook?.IsEnabled = vehicle is { xLocAngleAbsClamped: < MostTiltWithShade, zLocAngleAbsClamped: < MostTiltWithShade };
        if (IsJumping || vehicle.IsDestroyed) return;
        var isWaiting = vehicle.IsEnemy && GameManager.Instance is not { IsGameStarted: true };
        var isVisible = !isWaiting && (vehicle.IsAI || !isFar);
        Show(isVisible);
        if (vehicle.Burning) vehicle.BurningEffect?.IsOn = isVisible;
        RefreshCollider();
    }

    public void RefreshCollider() =>
        _farCollider?.IsOn = IsHidden && !vehicle.IsDestroyed && GameManager.Instance is { IsCanTurnCullOn: true };

    public void HideForJump()
    {
        IsJumping = true;
        Show(isVisible: false);
        After(SecondsHiddenAfterJump, () => IsJumping = false);
    }

    /// <summary>Hides the player's own vehicle, which the sniper camera looks through.</summary>
    public void HideFromSniper()
    {
        HideModels();
        if (vehicle.typeDestroyed == DestroyType.wreck) SceneNodeUtils.DeActivate(Wreck);
        SceneNodeUtils.DeActivate(Shade);
    }

    public void ShowAfterSniper()
    {
        ShowModels(); // also those of a destroyed vehicle: its gun is about to be moved to the wreck
        if (vehicle.IsDestroyed)
        {
            Opacity = 1; // an intact vehicle fades in instead
            SceneNodeUtils.Activate(Wreck);
        }
        SceneNodeUtils.Activate(Shade);
    }

    public void HideModels()
    {
        _models.Clear();
        Whole?.GetBelow(_models); // each time, because the guns may have been replaced
        vehicle.forceField?.GetBelow(_models); // from inside, its light would fill the screen
        _emitters.Clear();
        Whole?.GetBelow(_emitters);
        vehicle.BurningEffect?.GetBelow(_emitters);
        _emitters.RemoveAll(static emitter => !emitter.Loops); // exhaust and flames are hidden, the muzzle flash isn't
        SwitchModels(isOn: false);
    }

    public void ShowModels() => SwitchModels(isOn: true);

    private void SwitchModels(bool isOn)
    {
        foreach (var model in _models)
            if (!model.IsGone) model.IsEnabled = isOn;
        foreach (var emitter in _emitters)
            if (!emitter.IsGone) emitter.IsEnabled = isOn;
    }

    private void Show(bool isVisible)
    {
        Group?.IsOn = isVisible;
        Shade?.IsOn = isVisible;
    }
}
