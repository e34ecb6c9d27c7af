namespace Fenwaith.Game;

/// <summary>
/// Hides a vehicle that is far away, an enemy that waits for the start, and the own one from whoever looks out of it. A plain
/// collider takes the place of hidden parts.
/// </summary>
public sealed class VehicleVisibility(VehicleController vehicle) : Component
{
    private const float SecondsHiddenAfterJump = 1;

    /// <summary>Tilted so many degrees, a vehicle has no shade below it.</summary>
    private const float MostTiltWithShade = 55;

    private readonly List<Model> _models = [], _clear = [];
    private readonly List<Emitter> _emitters = [];
    private Node? _farCollider;
    private GroundShade? _shadeLook;

    /// <summary>The whole model, and what takes its place when it is destroyed.</summary>
    public Node? Whole { get; set; }
    public Node? Wreck { get; set; }
    public Node? Shade { get; private set; }

    /// <summary>The node that is switched off when the vehicle is far away.</summary>
    public Node? Group => Whole?.Parent;
    public bool IsHidden => Group is { IsOn: false };

    /// <summary>It has just jumped from one place to another, and isn't seen for a moment.</summary>
    public bool IsJumping { get; private set; }

    /// <summary>Below 1 the vehicle is glass, and so is its wreck.</summary>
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

    /// <summary>Comes every other frame, with whether the vehicle is too far away to be seen.</summary>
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

    /// <summary>The sniper looks through the own vehicle.</summary>
    public void HideFromSniper()
    {
        HideModels();
        if (vehicle.typeDestroyed == DestroyType.wreck) SceneNodeUtils.DeActivate(Wreck);
        SceneNodeUtils.DeActivate(Shade);
    }

    public void ShowAfterSniper()
    {
        ShowModels(); // of the destroyed one, too: its gun is about to hang on the wreck
        if (vehicle.IsDestroyed)
        {
            Opacity = 1; // a living one comes back softly instead
            SceneNodeUtils.Activate(Wreck);
        }
        SceneNodeUtils.Activate(Shade);
    }

    public void HideModels()
    {
        _models.Clear();
        Whole?.GetBelow(_models); // anew each time: the guns may have been changed
        vehicle.forceField?.GetBelow(_models); // from within, its light would fill the picture
        _emitters.Clear();
        Whole?.GetBelow(_emitters);
        vehicle.BurningEffect?.GetBelow(_emitters);
        _emitters.RemoveAll(static emitter => !emitter.Loops); // jets and flames go, the flash of a shot stays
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
