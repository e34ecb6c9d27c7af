namespace Fenwaith.Game;

/// <summary>The gun sights of the player's vehicle: one for the normal view, and one for the sniper view.</summary>
internal sealed class GunSightPair
{
    private GunSightuUI? gunSightNormal, gunSightSniper;

    public bool IsSniperVisible => gunSightSniper is { IsActive: true };

    /// <summary>The gun sight for the current view. Null if the player has no vehicle.</summary>
    public GunSightuUI? Current => IsSniperVisible ? gunSightSniper : gunSightNormal;

    /// <summary>
    /// Creates both gun sights from the templates of the player's vehicle. They stay hidden until the battle starts. After a reconnect, the
    /// existing gun sights are used for the new vehicle.
    /// </summary>
    public void Setup(VehicleController vehicle, GameHudController hud)
    {
        gunSightNormal ??= Create(vehicle.templateGunSight, hud.centerGunSight);
        gunSightSniper ??= Create(vehicle.templateGunSightSniper, hud.SniperGunSightParent);
        gunSightNormal?.Setup(vehicle, hud);
        gunSightSniper?.Setup(vehicle, hud);
    }

    private static GunSightuUI? Create(Template? template, Node? parent)
    {
        var gunSight = template?.Instantiate(parent).Get<GunSightuUI>();
        gunSight?.DeActivate();
        return gunSight;
    }

    public void ShowNormal() => Show(gunSightNormal);

    public void SwitchToNormal()
    {
        gunSightSniper?.DeActivate();
        Show(gunSightNormal);
    }

    public void SwitchToSniper()
    {
        gunSightNormal?.DeActivate();
        Show(gunSightSniper);
    }

    public void Hide()
    {
        gunSightNormal?.DeActivate();
        gunSightSniper?.DeActivate();
    }

    public void RemoveHighlight()
    {
        gunSightNormal?.DeactivateCenter();
        gunSightSniper?.DeactivateCenter();
    }

    private static void Show(GunSightuUI? gunSight)
    {
        gunSight?.Reset();
        gunSight?.Activate();
    }
}
