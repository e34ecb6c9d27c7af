namespace Fenwaith.Content;

/// <summary>
/// The scene behind the menu. The selected vehicle or vehicle part stands in the centre, with rows of other vehicles behind it, and the
/// floor reflects them all.
/// </summary>
public static class Hangar
{
    public static readonly Atmosphere HangarAtmosphere = new()
    {
        SunDirection = new(-0.62f, 1.3f, -0.7f),
        Sun = 0xFFE9CC,
        SunPower = 1.5f,
        SunGlowColor = Color.Black,
        SkyAmbientColor = 0xA4C0F0,
        GroundAmbientColor = 0x66718F,
        AmbientPower = 0.56f,
        HorizonColor = 0x2C3854,
        LowSkyColor = 0x2C3854,
        ZenithColor = 0x1A2238,
        FogReach = 46,
        ShadowColor = 0x0C111E,
        RimLightPower = 1.5f,
        HasGrain = false,
    };

    /// <summary>Vehicles in the background, with their positions.</summary>
    private static readonly (Tank Tank, float X, float Z)[] _backgroundVehicles =
    [
        (Tanks.Trident, -8.6f,  10.5f),
        (Tanks.Gecko,    8.8f,  10.5f),
        (Tanks.Draco,   16,     16),
        (Tanks.Seth,   -15.5f,  16),
        (Tanks.Raven,   -7.2f,  21),
        (Tanks.Rapier,   7.4f,  21.5f),
    ];

    /// <param name="parts">The parts that the pages of the menu control.</param>
    public static Node Build(out HangarParts parts)
    {
        Atmosphere.Current = HangarAtmosphere;
        var camera = new Camera { IsMain = true };
        var cameraAspect = new CameraAspect { Camera = camera };
        var cameraNode = new Node("3DCamera", position: new(0, 3.1f, -13.5f)) { camera, cameraAspect };
        var backgroundVehicles = BuildBackgroundVehicles();
        var vehicleNode = Stands.CreateVehiclePlace("VehiclePlace");
        var weaponNode = Stands.BuildCannonMount("WeaponPlace", isOn: false);
        var stand = Stands.Build(Stands.VehicleStandRadius, isLit: true).WithChildren(vehicleNode, weaponNode);
        var fireworks = Fireworks.Build();
        var (showroomView, showroomRotator) = HangarViews.BuildShowroomView(cameraNode, fireworks);
        var (garageView, garages) = GarageRows.BuildView(cameraNode, cameraAspect);
        var (upgradeView, carousel) = UpgradeTurntables.BuildView(cameraNode);
        var views = new Dictionary<PathEnum, Node>
        {
            [PathEnum.MainMenu] = HangarViews.BuildMainMenuView(cameraNode),
            [PathEnum.ShowRoom] = showroomView,
            [PathEnum.TankSelectorInfo] = garageView,
            [PathEnum.Upgrades] = upgradeView,
            [PathEnum.BesidePanel] = HangarViews.BuildSidePanelView("BesidePanelView", cameraNode),
            [PathEnum.BesideWidePanel] =
                HangarViews.BuildFixedView("BesideWidePanelView", cameraNode, new(4.4f, 2.9f, -12.8f), new(4.4f, 1.75f, 0)),
        };
        var paths = new PathsManager { Views = views, CameraLens = cameraAspect };
        var manager = new GarageManager
        {
            Profile = UserSettings.Instance,
            Views = paths,
            ShowroomCamera = showroomRotator,
            Platform = stand,
            VehicleParent = vehicleNode,
            WeaponParent = weaponNode,
            BackgroundVehicles = backgroundVehicles,
            Fireworks = fireworks,
            garages = [.. garages.Garages.Select(static garage => garage.Node.Get<Garage>()!)],
        };
        parts = new(manager, garages, new() { Profile = UserSettings.Instance, Carousel = carousel });
        return new Node("Hangar")
        {
            cameraNode,
            Hall.Build(),
            stand,
            backgroundVehicles,
            new Node("999_tanks") { paths, garages, carousel, parts.Upgrades, manager },
        }.WithChildren([.. views.Values]);
    }

    /// <summary>The vehicles in the background of the hangar.</summary>
    internal static Node BuildBackgroundVehicles() => new("Rows") { new BackgroundVehicles { Vehicles = _backgroundVehicles } };
}
