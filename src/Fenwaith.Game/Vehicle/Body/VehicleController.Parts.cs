namespace Fenwaith.Game;

// The doors to parts of the vehicle that are classes of their own: shield, fire, spray, visibility, outline, engine sound and keel.
public partial class VehicleController
{
    private readonly VehicleShield _shield;
    private readonly VehicleFire _fire;
    private readonly VehicleSpray _spray;
    private readonly VehicleVisibility _visibility;
    private readonly CrosshairOutline _crosshairOutline;
    private readonly EngineSound _engineSound;
    private readonly VirtualKeel _keel;
    private readonly VehicleRecovery _recovery;
    private bool _isTankOutlined;

    public Node? Shield { get => _shield.ShieldBubble; set => _shield.ShieldBubble = value; }
    public float ShieldTimeInSec { get => _shield.ShieldSeconds; set => _shield.ShieldSeconds = value; }
    public float ShieldReloadTimeInSec { get => _shield.ReloadSeconds; set => _shield.ReloadSeconds = value; }
    public bool ShieldActivated() => _shield.IsRaised;
    public bool IsShieldReload() => _shield.IsReloaded;
    public void ActivateMyShield() => _shield.RaiseOwnShield();
    public void ActivateShield() => _shield.RaiseShield();

    /// <param name="hitPosition">The point at which the shield was hit, if known.</param>
    public void HitShield(Vector3? hitPosition = null) => _shield.ShowHit(hitPosition);

    public Node? BurningEffect { get => _fire.Flames; set => _fire.Flames = value; }
    public Node? BurningResistEffect { get => _fire.ExtinguishEffect; set => _fire.ExtinguishEffect = value; }
    public bool Burning => _fire.IsBurning;
    public double? BurnStartTime => _fire.BurnStartTime;
    public void StartBurnVehicle(double? startTime = null) => _fire.Start(startTime);
    public void StopBurnVehicle() => _fire.Stop();

    public Node? front_TankInTheWater_effect { get => _spray.FrontSprayEffect; set => _spray.FrontSprayEffect = value; }
    public Node? back_TankInTheWater_effect { get => _spray.BackSprayEffect; set => _spray.BackSprayEffect = value; }
    public void TankEnteredWater() => _spray.EnterWater();
    public void TankExitedWater() => _spray.LeaveWater();
    public void DisableWaterEmitters() => _spray.Disable();

    /// <summary>The vehicle's bounding box at rest, without its cannon, in local space.</summary>
    public (Vector3 Min, Vector3 Max) LocalBounds { get; set; }

    public Node? lod0_tank { get => _visibility.IntactModel; set => _visibility.IntactModel = value; }
    public Node? lod0_wreck { get => _visibility.Wreck; set => _visibility.Wreck = value; }
    public Node? BlobShadow => _visibility.Shadow;
    public Node? Lod0 => _visibility.CulledNode;
    public bool IsCulled => _visibility.IsHidden;
    public bool IsStopCulling => _visibility.HasJustTeleported;
    public void Cull(bool isFar) => _visibility.Update(isFar);
    public void RefreshCullCollider() => _visibility.RefreshCollider();
    public void StopCullingAndHideLod() => _visibility.HideAfterTeleport();
    public void DisableLod0TankRenderers() => _visibility.HideModels();
    public void EnableLod0TankRenderers() => _visibility.ShowModels();

    /// <inheritdoc cref="VehicleVisibility.Opacity"/>
    public float Opacity { get => _visibility.Opacity; set => _visibility.Opacity = value; }

    /// <summary>Hides the player's own vehicle, so that it doesn't block the view of the sniper camera.</summary>
    public void HideMesh() => _visibility.HideInSniperView();

    public void ShowMesh()
    {
        _visibility.ShowAfterSniperView();
        _spray.RestoreSpray();
    }

    /// <summary>Whether the player's team can see this vehicle.</summary>
    public bool IsSpotted { get; set; }

    public bool IsTankOutlined() => _isTankOutlined;
    public void SetTankOutlined(bool isOutlined) => _isTankOutlined = isOutlined;

    public Speaker? engineIdle { get => _engineSound.IdleLoop; set => _engineSound.IdleLoop = value; }
    public Speaker? engineBusy { get => _engineSound.BusyLoop; set => _engineSound.BusyLoop = value; }

    public virtual void UpdateEngineAudioAccordingToSpeed(float deltaTime, float squaredSpeed, float accelG, float steerG) =>
        _engineSound.Update(deltaTime, squaredSpeed, accelG, steerG);

    /// <inheritdoc cref="VirtualKeel.MaxTilt"/>
    public float keelActivationRotation { get => _keel.MaxTilt; set => _keel.MaxTilt = value; }

    /// <inheritdoc cref="VirtualKeel.MaxReverseSpeedSquare"/>
    public float keelActivationSpeedSquare { get => _keel.MaxReverseSpeedSquare; set => _keel.MaxReverseSpeedSquare = value; }

    /// <inheritdoc cref="VirtualKeel.Depth"/>
    public float KeelDepth { get => _keel.Depth; set => _keel.Depth = value; }

    public override void OnTouched(in Contact contact) => _recovery.OnHullTouched();

    private void AddComponents()
    {
        Node.Add(_shield);
        Node.Add(_fire);
        Node.Add(_spray);
        Node.Add(_visibility);
        Node.Add(_crosshairOutline);
    }
}
