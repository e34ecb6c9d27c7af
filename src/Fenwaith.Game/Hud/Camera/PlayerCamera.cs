namespace Fenwaith.Game;

/// <summary>The battle's camera. It follows a vehicle, and turns with the player's input or with aim assist.</summary>
public sealed partial class PlayerCamera : OptimBehaviour, IBattleListener, IRoomListener
{
    private const float ShakeChance = 0.05f; // for each hit on the player's vehicle
    private const float TargetMemorySeconds = 1; // for the target of aim assist, after the player has taken over

    private readonly CameraShake _shake = new();
    private readonly CameraRig _rig;
    private readonly CameraSteering _steering;
    private readonly SniperSwitch _sniperSwitch;
    private readonly StartDescent _startDescent = new();

    public PlayerCamera()
    {
        _rig = new(Lens);
        _steering = new(_rig.Orbit, Lens);
        _sniperSwitch = new(_rig, _steering, Lens);
        Zoom = new(_rig.Orbit);
        Spectator = new(this);
    }

    /// <summary>The node that the camera follows, usually the camera target of a vehicle.</summary>
    public Node? Target => _rig.Subject?.Target;

    /// <summary>The player's vehicle or, for a spectator, the one being watched.</summary>
    public VehicleController? FollowedVehicle => _rig.Subject?.Vehicle;

    public AimTargets Targets { get; } = new();
    public CameraLens Lens { get; } = new();
    public CameraZoom Zoom { get; }
    internal SpectatorView Spectator { get; }

    /// <summary>Null before the first frame, and in scenes without a battle.</summary>
    internal GameManager? Battle { get; private set; }

    private UserSettings Settings => field ??= UserSettings.Instance;

    public override void OnCreated()
    {
        SetupOptimizations();
        if (Node.Get<Camera>() is { } camera) Lens.SetUp(camera);
        ApplyUserSettings();
    }

    public override void OnStarted()
    {
        Battle = Registry<GameManager>.NewestComponent;
        if (GameGuiManager.Instance is { ControlPanel: var controls })
        {
            _rig.GunSights = controls.GunSights;
            _steering.TouchPad = controls.Touch?.CameraPad;
        }
        Zoom.Restore();
        _rig.Orbit.SelectCurrentDistance(); // the camera begins at the distance in the options
        if (Target == null) LookAlong(Node);
    }

    /// <summary>Applies the player's camera and graphics options. Called again whenever they change.</summary>
    public void ApplyUserSettings()
    {
        Log.Info("ApplyUserSettings");
        _steering.ApplySettings(Settings);
        Lens.Camera?.IsLowQuality = Settings.Options.IsLowQuality;
    }

    /// <summary>Moves the camera after everything else in the frame has moved.</summary>
    public override void OnLateFrame()
    {
        _startDescent.Update(Node, Clock.Delta);
        TurnByPlayer();
        _rig.Place(Node, Targets.NearestVehicle);
        _shake.Apply(Node);
    }

    /// <summary>Turns the camera with the player's input, unless aim assist turns it.</summary>
    private void TurnByPlayer()
    {
        var isTurnedByAimAssist = Targets.IsCameraAssisted && _rig.Subject?.OwnLivingVehicle != null;
        if (!isTurnedByAimAssist)
        {
            _steering.TurnByPlayer(Battle?.Vehicles.Own);
            return;
        }
        var isFullyAssisted = Settings.Options.AimAssist == AimAssistMode.Full;
        if (isFullyAssisted && _steering.IsPlayerTakingOver) LetPlayerTakeOver();
    }

    /// <summary>Ends aim assist, but remembers its target for a moment.</summary>
    public void LetPlayerTakeOver()
    {
        Targets.IsCameraAssisted = false;
        RunAfter(TargetMemorySeconds, Targets.ForgetIdleEnemy);
    }

    /// <param name="target">The camera target of a vehicle. The camera ignores targets that don't exist any more.</param>
    public void Follow(Node? target)
    {
        if (target.OrNull() is not { } liveTarget) return;
        _rig.Follow(liveTarget);
        _startDescent.Stop();
    }

    public void LookAlong(Node node) => _rig.Orbit.SetAngles(node.Angles.X, node.Angles.Y);

    /// <summary>Shows the player's start position from above until their vehicle arrives.</summary>
    public void ShowStartPosition(Node? startPosition)
    {
        if (startPosition.OrNull() is not { } start) return;
        Follow(start);
        LookAlong(start);
        _rig.Place(Node, Targets.NearestVehicle);
        _rig.StopFollowing(); // otherwise, the next frame would undo the descent
        _startDescent.Begin(Node, endHeight: start.Position.Y);
    }

    public void Turn(float degreesRight, float degreesUp)
    {
        if (Target.OrNull() != null) _steering.Turn(degreesRight, degreesUp);
    }

    /// <summary>Turns the camera vertically for aim assist. The player turns it horizontally.</summary>
    public void TurnVertically(float degreesUp)
    {
        if (Target.OrNull() != null) _steering.TurnWithVerticalAssist(degreesUp);
    }

    /// <summary>Switches to the sniper view. The vehicle's camera target must already be at its guns.</summary>
    public void OpenSniperView(Vector3 aimPoint) => _sniperSwitch.Open(aimPoint);
    public void CloseSniperView(Vector3 aimPoint) => _sniperSwitch.Close(aimPoint);

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Camera;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Vehicle is { IsMine: true, IsDestroyed: false } && Dice.NextFloat(0, 1) < ShakeChance) _shake.Start();
    }

    void IBattleListener.OnVehicleDestroyed(VehicleController vehicle)
    {
        if (vehicle == FollowedVehicle) Spectator.ShowWreck(vehicle);
    }

    void IRoomListener.OnPlayerLeft(Player player) => Spectator.OnPlayerLeft();
}
