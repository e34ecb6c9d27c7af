namespace Fenwaith.Game;

// The own vehicle's sights and the reticle that follows its barrel.
public sealed partial class GameGuiManager
{
    private GunSightuUI? gunSightNormal, gunSightSniper;

    /// <summary>Where a shot came from, and one that did no harm.</summary>
    public Node? HitIndicator { get; init; }
    public Node? RicoIndicator { get; init; }

    /// <summary>Darkens the edges of the sniper view.</summary>
    public Node? sniperBlackBorder { get; init; }

    /// <summary>Not needed in the sniper view.</summary>
    public Node? cameraButton { get; init; }

    private GunSightuUI? VisibleSight => IsActiveSniper() ? gunSightSniper : gunSightNormal;
    private GunSightIndicator? Reticle => gameHudController.gunSightIndicator;

    /// <summary>
    /// Makes both sights from the vehicle's templates; they stay hidden until the battle shows one.
    /// After a lost connection they take over the new vehicle.
    /// </summary>
    private void SetupGunSights(VehicleController vehicle)
    {
        gunSightNormal ??= Make(vehicle.templateGunSight, gameHudController.centerGunSight);
        gunSightSniper ??= Make(vehicle.templateGunSightSniper, gameHudController.SniperGunSightParent);
        gunSightNormal?.Setup(vehicle);
        gunSightSniper?.Setup(vehicle);
    }

    private static GunSightuUI? Make(Template? template, Node? parent)
    {
        var sight = template?.Make(parent).Get<GunSightuUI>();
        sight?.DeActivate();
        return sight;
    }

    /// <summary>Moves what marks the aim up from the middle of the screen, by a part of its upper half.</summary>
    public void RaiseAim(float part)
    {
        var shift = new Vector2(0, MathF.Round(part * Screen.Height / 2));
        gameHudController.centerGunSight?.Area.Shift = shift;
        gameHudController.SniperGunSightParent?.Area.Shift = shift;
        gameHudController.HitMark?.Area.Shift = shift;
    }

    public void ActivateGunSight()
    {
        gunSightNormal?.Reset();
        gunSightNormal?.Activate();
    }

    public void ActivateGunSightIndicator() => Reticle?.Show();

    public void DeactivateGunSights()
    {
        Reticle?.Hide();
        gunSightNormal?.DeActivate();
        gunSightSniper?.DeActivate();
    }

    /// <summary>An enemy came into the sight or left it.</summary>
    public void ActivateGunsightCenter() => VisibleSight?.ActivateCenter();

    public void DeactivateGunsightCenter()
    {
        gunSightNormal?.DeactivateCenter();
        gunSightSniper?.DeactivateCenter();
    }

    public void ActivateSniper()
    {
        gunSightNormal?.DeActivate();
        gunSightSniper?.Reset();
        gunSightSniper?.Activate();
        sniperBlackBorder?.IsOn = true;
        cameraButton?.IsOn = false;
        Reticle?.ActivateSniper();
    }

    public void DeactivateSniper()
    {
        sniperBlackBorder?.IsOn = false;
        gunSightSniper?.DeActivate();
        ActivateGunSight();
        cameraButton?.IsOn = true;
        Reticle?.DeactivateSniper();
    }

    public bool IsActiveSniper() => gunSightSniper is { IsActive: true };

    /// <summary>Whether the screen still shows the sniper view, also without a vehicle.</summary>
    public bool IsActivateSniper() => sniperBlackBorder is { IsOn: true };

    public Vector3 ResolveGunSightScreenPointForRaycast()
    {
        if (VisibleSight is { } sight) return sight.ResolveGunSightScreenPointForRaycast();
        return new(Screen.Width / 2f, Screen.Height / 2f, 0);
    }

    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() =>
        Reticle?.ResolveGunSightIndicatorScreenPointForRaycast() ?? ResolveGunSightScreenPointForRaycast();

    public void SetSpeedAspectGunSinghtIndicator(float aspect) => Reticle?.SetSpeedAspect(aspect);
    public void SetMoveAspectGunSinghtIndicator(float aspect) => Reticle?.SetMoveAspect(aspect);
    public void SetFireAspect() => Reticle?.SetFireAspect();
    public void SetMaxMoveAspectGunSinghtIndicator() => Reticle?.SetMaxMoveAspect();

    public void SetGunSighIndicatorToPosition(Vector3 position)
    {
        if (Reticle != null) Reticle.Node.Position = position;
    }

    public Vector3 GetGunSighIndicatorPosition() => Reticle?.Node.Position ?? ResolveGunSightScreenPointForRaycast();
}
