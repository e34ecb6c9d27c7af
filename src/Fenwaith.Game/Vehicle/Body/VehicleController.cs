namespace Fenwaith.Game;

/// <summary>
/// A vehicle in a battle: the player's own, another player's or a bot's. This class holds its parts, such as its drive, weapons and shield,
/// and updates them. A vehicle is created from its template, gets an owner and a <see cref="VehicleLoadout"/>, and joins the battle as soon
/// as that is ready, before or after it is equipped.
/// </summary>
public partial class VehicleController : GameBehaviour
{
    private const float SquaredKmhPerMetrePerSecond = 3.6f * 3.6f;
    private const int DefaultHitPoints = 190;

    private readonly VirtualKeel _keel = new();
    private readonly VehicleRecovery _recovery = new();

    private float _receivedSpeedSquare; // in (km/h)², only for remote vehicles
    private bool _isSoundUpdateDue = true; // true in every other frame

    public VehicleController()
    {
        Health = new(this, Owner);
        Visibility = new(this);
        EnergyShield = new(Owner, Health, Visibility);
        EnergyShield.RaisedLocally += () => Network?.Calls?.SendRaisedShield();
        EngineFire = new(Owner, Health, Stats, Visibility);
        EngineFire.DamageDue += damage => Battle?.Damage.HitByHazard(this, damage, DamageKind.Fire);
        EngineFire.Ended += () => Battle?.StopBurning(this);
        Weapons = new(this);
        Weapons.RocketCountChanged += ShowRocketCount;
        Spray = new(this);
        Models = new(this);
        Aiming = new(this);
        BotParts = new(this);
        Health.Refill(DefaultHitPoints);
    }

    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public VehicleStats Stats { get; } = new();

    // This machine simulates "local" vehicles: the player's own, and the bots that it has added. Others are remote.
    public VehicleOwner Owner { get; } = new();
    public bool IsLocal => Owner.IsLocal;
    public bool IsMine => Owner.IsMine;
    public bool IsLocalBot => Owner.Control == VehicleControl.Bot;
    public bool IsEnemy => Owner.IsTeamA != (Battle?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA);

    /// <summary>The battle that the vehicle has joined, or null until that battle is ready.</summary>
    public GameManager? Battle { get; private set; }
    public TankNetwork? Network => field ??= Node.Get<TankNetwork>();
    public bool HasLowQuality { get; private set; }

    // Damage
    public VehicleHealth Health { get; }
    public bool IsDestroyed => Health.IsDestroyed;
    public VehicleShield EnergyShield { get; }
    public VehicleFire EngineFire { get; }
    public VehicleWreck Wreck { get; } = new();

    /// <summary>Applies the damage of the dangerous area that the vehicle is in. Null outside such areas.</summary>
    public DamagedVehicle? HazardDamage { get; set; }

    // Driving
    public TrackController? Drive { get; private set; }
    public EngineSound EngineSound { get; } = new();

    /// <summary>How the vehicle leans. Measured in every other physics step.</summary>
    public HullTilt Tilt { get; private set; }

    /// <summary>In (km/h)². Remote vehicles have the speed that was received last, which the network sets.</summary>
    public virtual float CurrentSpeedSquare
    {
        get => IsLocal ? (rigidbody?.Velocity.LengthSquared() ?? 0) * SquaredKmhPerMetrePerSecond : _receivedSpeedSquare;
        set => _receivedSpeedSquare = value;
    }

    public virtual float CurrentSpeed => MathF.Sqrt(CurrentSpeedSquare);
    public virtual bool IsMovingBackward => rigidbody != null && Vector3.Dot(rigidbody.Velocity, Node.Forward) < 0;

    /// <summary>Throttle and steering, as far as they strain the engine. Determines its sound.</summary>
    protected virtual DriveInput EngineLoad => Drive?.Input ?? default;

    // Aiming and firing
    public VehicleWeapons Weapons { get; }
    public RocketLocking? RocketLocking { get; set; }
    public AimJoints Joints => field ??= CreateJoints();
    public VehicleAiming Aiming { get; }
    public BotParts BotParts { get; }

    /// <summary>The point that aim assist and rockets aim at. A vehicle without it is never selected.</summary>
    public Node? TargetLockPoint { get; set; }

    /// <summary>Position of <see cref="TargetLockPoint"/>, or of the vehicle itself if it has none.</summary>
    public Vector3 LockPosition => (TargetLockPoint ?? Node).Position;

    /// <summary>The sphere around this vehicle in which another player's crosshair counts as aiming at the vehicle.</summary>
    public AimingTrigger? AimingTrigger { get; private set; }

    /// <summary>Whether the player's crosshair is on this vehicle, or has just left it.</summary>
    public bool IsOutlined { get; set; }

    // Appearance
    public virtual VehicleNodeNames NodeNames => VehicleNodeNames.Tank;
    public Node? IntactModel { get; set; } // the model of the vehicle while it isn't destroyed

    /// <summary>The vehicle's bounding box at rest, without its cannon, in local space.</summary>
    public (Vector3 Min, Vector3 Max) LocalBounds { get; set; }
    public VehicleModels Models { get; }
    public VehicleVisibility Visibility { get; }
    public VehicleSpray Spray { get; }

    /// <summary>Whether the vehicle is hidden, for example because it is far away.</summary>
    public bool IsCulled => Visibility.IsHidden;

    public bool IsSpotted { get; set; } // whether the player's team can see this vehicle
    public CameraMount CameraMount { get; } = new();
    public Node? CameraTarget => field ??= SceneNodeUtils.GetChildByName(Node, VehicleNodeNames.CameraTarget);

    /// <summary>Whether weapons may switch this effect on when they fire.</summary>
    public virtual bool CanUseEffect(Node effect) => true;

    /// <summary>Whether the node is this vehicle or a part of it.</summary>
    public bool Contains(Node? node)
    {
        for (; node != null; node = node.Parent)
            if (node == Node) return true;
        return false;
    }

    public AimingTrigger GetOrCreateAimSphere(AimAssistSettings settings) => AimingTrigger ??= new(this, settings);

    public override void OnCreated()
    {
        SetupOptimizations();
        rigidbody?.IsKinematic = true;
        Wreck.Body = rigidbody;
        Drive = Node.Get<TrackController>();
        Joints.Find(IntactModel);
        EngineSound.StoreTemplateValues();
        Node.Add(EnergyShield);
        Node.Add(EngineFire);
        Node.Add(Spray);
        Node.Add(Visibility);
    }

    public override void OnStarted()
    {
        RocketLocking = Node.Get<RocketLocking>();
        if (GameNetwork.IsOfflineGame) OfflineVehicle.SetUp(this);
        if (!Weapons.HasType(WeaponType.rocket)) RemoveRocketLocking();
    }

    /// <summary>Prepares the vehicle for the player at this machine, or for anybody else.</summary>
    public void SetOwnership(bool isMine)
    {
        Owner.SetControl(VehicleControl.Player, isMine);
        if (isMine)
        {
            Owner.IsPlatinum = UserSettings.Instance.Premium.AppliesToNextBattle;
            IgnoreCollidersForGunSightRaycast();
            Aiming.Turret.MeasureMuzzleOffset();
            if (CameraTarget != null) CameraMount.Measure(CameraTarget, Weapons.Mounts, Joints.Turret);
        }
        UpdateKinematicState();
        Joints.FindWeaponJoints();
    }

    public override void OnFrame()
    {
        if (Battle == null)
        {
            if (GameManager.IsReady && GameManager.Instance is { } battle) Join(battle);
            return;
        }
        _isSoundUpdateDue = !_isSoundUpdateDue;
        if (_isSoundUpdateDue) UpdateEngineSound();
        if (IsMine) ShowShield(Battle);

        if (IsDestroyed || !IsLocal) return;
        if (Aiming.Bot.IsInControl) Aiming.Bot.Update(Clock.Delta);
        else if (IsMine && Scenes.MainCamera is { } camera) Aiming.Player.Update(Battle, camera, Clock.Delta);
        if (!IsDestroyed) HazardDamage?.GenerateDamage();
    }

    public override void OnTouched(in Contact contact) => _recovery.OnHullTouched();
    public virtual void ApplyGraphicsQuality(bool isGfxLowQuality) => HasLowQuality = isGfxLowQuality;
    public Node? GetColliders() => SceneNodeUtils.GetChildByName(Node, NodeNames.Colliders);

    /// <summary>Moves the colliders of the player's own vehicle to a layer that the crosshair's ray ignores.</summary>
    public void IgnoreCollidersForGunSightRaycast()
    {
        var layer = GameLayers.OwnVehicle;
        if (GetColliders() is { } hullColliders) GameLayers.Assign(hullColliders, layer);
        if (Joints.TurretColliders is { } turretColliders) GameLayers.Assign(turretColliders, layer);
    }

    /// <summary>Lets physics move a local vehicle's body. Every setup step calls this, because any of them can be the last.</summary>
    internal void UpdateKinematicState() =>
        rigidbody?.IsKinematic = !IsLocal || Wreck.IsAtRest || Drive is { IsBodyKinematic: true };

    /// <summary>Destroys the vehicle, and notifies the battle. Each subclass decides what is left of the vehicle.</summary>
    /// <param name="shooter">The vehicle that fired the last shot, if any.</param>
    public virtual void Explode(Node? shooter = null)
    {
        if (RocketLocking is { IsEnabled: true }) RocketLocking.Unlock();
        Health.SetAfterHit(0);
        Visibility.RefreshCollider();
        Visibility.Shadow?.IsOn = true; // the shadow may have been hidden with the vehicle, but the wreck is visible
        if (IsMine)
        {
            Drive?.Halt();
            Aiming.Player.Outline.Clear(); // the player now spectates and has no crosshair
        }
        Drive?.ShutDown();

        // Not Battle, because the vehicle may not have joined it yet.
        if (GameManager.Instance is not { } battle) return;
        Wreck.WasDestroyedEarlier = battle.Vehicles.Find(Node) == null;
        battle.OnVehicleDestroyed(this, shooter);
    }

    protected override void FixedUpdateOddFrame()
    {
        if (Battle == null) return;
        Tilt = new(Node.Angles);
        if (IsLocal && rigidbody != null) KeepUpright(rigidbody, seconds: 2 * Clock.Delta);
    }

    protected virtual AimJoints CreateJoints() => new(this);

    protected virtual void KeepUpright(Body body, float seconds)
    {
        _keel.Update(body, Tilt, reverseSpeedSquare: IsMovingBackward ? CurrentSpeedSquare : 0, seconds);
        if (!body.IsKinematic && !IsDestroyed) _recovery.Update(body, Drive, IsLocalBot, seconds);
    }

    private void RemoveRocketLocking()
    {
        RocketLocking?.IsEnabled = false;
        RocketLocking = null;
    }

    /// <summary>Runs in the first frame in which the battle is ready.</summary>
    private void Join(GameManager battle)
    {
        ApplyGraphicsQuality(UserSettings.Instance.Options.IsLowQuality);
        Battle = battle;
        Health.Announcer.Play = static announcement => AudioController.Instance?.Play(announcement);
        EngineSound.Start();
        Weapons.Connect();
        UpdateKinematicState();
    }

    private void ShowShield(GameManager battle)
    {
        EnergyShield.IsCameraInside = battle.View.IsSniperActive;
        battle.Gui?.ControlPanel.WeaponButtons.ShieldGauge.Setup(EnergyShield.Charge);
    }

    private void ShowRocketCount(int count)
    {
        if (IsMine) GameGuiManager.Instance?.ControlPanel.Rockets.Show(count);
    }

    private void UpdateEngineSound()
    {
        if (IsDestroyed || IsCulled) EngineSound.Mute();
        else if (Drive != null) EngineSound.Update(Clock.Delta, CurrentSpeedSquare, Stats.MaxSpeed, EngineLoad, IsMine);
    }
}
