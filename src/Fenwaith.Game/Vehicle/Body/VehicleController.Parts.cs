namespace Fenwaith.Game;

// Shield, fire, spray, visibility and outline are separate components. Other classes use them through the members below.
public partial class VehicleController
{
    private readonly VehicleShield _shield;
    private readonly VehicleFire _fire;
    private readonly VehicleSpray _spray;
    private readonly VehicleVisibility _visibility;
    private readonly SightOutline _sightOutline;
    private bool _isTankOutlined;

    public VehicleController()
    {
        _shield = new(this);
        _fire = new(this);
        _spray = new(this);
        _visibility = new(this);
        _sightOutline = new(this);
        _aimAssistance = new(this);
    }

    public Node? Shield { get => _shield.Bubble; set => _shield.Bubble = value; }
    public float ShieldTimeInSec { get => _shield.ActiveSeconds; set => _shield.ActiveSeconds = value; }
    public float ShieldReloadTimeInSec { get => _shield.SecondsToReload; set => _shield.SecondsToReload = value; }
    public bool ShieldActivated() => _shield.IsRaised;
    public bool IsShieldReload() => _shield.IsLoaded;
    public void ActivateMyShield() => _shield.RaiseOwn();
    public void ActivateShield() => _shield.Raise();

    /// <param name="at">The point at which the shield was hit, if known.</param>
    public void HitShield(Vector3? at = null) => _shield.ShowHit(at);

    public Node? BurningEffect { get => _fire.Flames; set => _fire.Flames = value; }
    public Node? BurningResistEffect { get => _fire.ExtinguishEffect; set => _fire.ExtinguishEffect = value; }
    public bool Burning => _fire.IsBurning;
    public double? BurningSince => _fire.BurningSince;
    public void StartBurnVehicle(double? since = null) => _fire.Start(since);
    public void StopBurnVehicle() => _fire.Stop();

    public Node? front_TankInTheWater_effect { get => _spray.Front; set => _spray.Front = value; }
    public Node? back_TankInTheWater_effect { get => _spray.Back; set => _spray.Back = value; }
    public void TankEnteredWater() => _spray.EnterWater();
    public void TankExitedWater() => _spray.LeaveWater();
    public void DisableWaterEmitters() => _spray.Disable();

    /// <summary>The vehicle's bounding box at rest, without its cannon, in local space.</summary>
    public (Vector3 Low, Vector3 High) Extent { get; set; }

    public Node? lod0_tank { get => _visibility.IntactModel; set => _visibility.IntactModel = value; }
    public Node? lod0_wreck { get => _visibility.Wreck; set => _visibility.Wreck = value; }
    public Node? BlobShadow => _visibility.Shadow;
    public Node? Lod0 => _visibility.CulledNode;
    public bool IsCulled => _visibility.IsHidden;
    public bool IsStopCulling => _visibility.HasJustTeleported;
    public void Cull(bool isCull) => _visibility.Update(isCull);
    public void RefreshCullCollider() => _visibility.RefreshCollider();
    public void StopCullingAndHideLod() => _visibility.HideAfterTeleport();
    public void DisableLod0TankRenderers() => _visibility.HideModels();
    public void EnableLod0TankRenderers() => _visibility.ShowModels();

    /// <inheritdoc cref="VehicleVisibility.Opacity"/>
    public float Opacity { get => _visibility.Opacity; set => _visibility.Opacity = value; }

    /// <summary>Hides the player's own vehicle, so that it doesn't block the view of the sniper camera.</summary>
    public void HideMesh() => _visibility.HideFromSniper();

    public void ShowMesh()
    {
        _visibility.ShowAfterSniper();
        _spray.Restore();
    }

    /// <summary>Whether the player's team can see this vehicle.</summary>
    public bool IsSpotted { get; set; }

    public bool IsTankOutlined() => _isTankOutlined;
    public void SetTankOutlined(bool isOutlined) => _isTankOutlined = isOutlined;

    /// <inheritdoc cref="SightOutline.OutlineVehicle"/>
    public bool OutlineTankInGunSight(in Hit gunSightHit) => !IsAI && _sightOutline.OutlineVehicle(GetVehicle(gunSightHit));

    private void AddParts()
    {
        Node.Add(_shield);
        Node.Add(_fire);
        Node.Add(_spray);
        Node.Add(_visibility);
        Node.Add(_sightOutline);
    }
}
