namespace Fenwaith.Content;

/// <summary>The scene behind the menu: the selected vehicle or part in the centre, and others in the background.</summary>
public static class Hangar
{
    public static readonly Atmosphere HangarAtmosphere = new()
    {
        SunDirection = new(-0.62f, 1.3f, -0.7f), Sun = 0xFFE9CC, SunPower = 1.5f, SunGlowColor = Color.Black,
        SkyAmbientColor = 0xA4C0F0, GroundAmbientColor = 0x66718F, AmbientPower = 0.56f, RimLightPower = 1.5f,
        HorizonColor = 0x2C3854, LowSkyColor = 0x2C3854, ZenithColor = 0x1A2238,
        FogReach = 46, ShadowColor = 0x0C111E, HasGrain = false,
    };

    private static readonly (Tank Tank, float X, float Z)[] _backgroundVehicles =
    [
        (Tanks.Trident, -8.6f,  10.5f),
        (Tanks.Gecko,    8.8f,  10.5f),
        (Tanks.Draco,   16,     16),
        (Tanks.Seth,   -15.5f,  16),
        (Tanks.Raven,   -7.2f,  21),
        (Tanks.Rapier,   7.4f,  21.5f),
    ];

    /// <summary>Builds the hangar, and sets the light of the scene.</summary>
    /// <returns>The hangar, and those of its parts that the pages of the menu control.</returns>
    public static (Node Hangar, HangarParts Parts) Build(UserSettings profile)
    {
        Atmosphere.Current = HangarAtmosphere;
        var camera = new Camera { IsMain = true };
        var cameraLens = new CameraAspect { Camera = camera };
        var cameraNode = new Node("3DCamera", position: new(0, 3.1f, -13.5f)) { camera, cameraLens };

        // Each page of the menu has its own view, and some views have models that only they show.
        var fireworks = Fireworks.Build();
        var (showroomView, showroomCamera) = HangarViews.BuildShowroomView(cameraNode, fireworks);
        var (garageView, vehicleRows) = GarageRows.BuildView(cameraNode, cameraLens);
        var (upgradeView, carousel) = UpgradeTurntables.BuildView(cameraNode);
        var views = new HangarViewSwitcher
        {
            Views = new Dictionary<HangarView, Node>
            {
                [HangarView.MainMenu] = HangarViews.BuildMainMenuView(cameraNode),
                [HangarView.ShowRoom] = showroomView,
                [HangarView.TankSelectorInfo] = garageView,
                [HangarView.Upgrades] = upgradeView,
                [HangarView.BesidePanel] = HangarViews.BuildSidePanelView("BesidePanelView", cameraNode),
                [HangarView.BesideWidePanel] = HangarViews.BuildWideSidePanelView("BesideWidePanelView", cameraNode),
            },
            CameraLens = cameraLens,
        };

        // The stand in the centre carries either the selected vehicle or a cannon.
        var vehiclePlace = Stands.CreateVehiclePlace("VehiclePlace");
        var cannonPlace = Stands.BuildCannonMount("WeaponPlace", isOn: false);
        var display = new GarageManager
        {
            Profile = profile,
            Views = views,
            ShowroomCamera = showroomCamera,
            Platform = Stands.Build(Stands.VehicleStandRadius, isLit: true).WithChildren(vehiclePlace, cannonPlace),
            VehicleParent = vehiclePlace,
            WeaponParent = cannonPlace,
            BackgroundVehicles = BuildBackgroundVehicles(),
            Fireworks = fireworks,
            garages = [.. vehicleRows.Garages.Select(static row => row.Node.Get<Garage>()!)],
        };
        var upgrades = new CarouselSelection { Profile = profile, Carousel = carousel };
        var hangar = new Node("Hangar")
        {
            cameraNode,
            Hall.Build(),
            display.Platform,
            display.BackgroundVehicles,
            new Node("999_tanks") { views, vehicleRows, carousel, upgrades, display },
        };
        return (hangar.WithChildren([.. views.Views.Values]), new HangarParts(display, vehicleRows, upgrades));
    }

    internal static Node BuildBackgroundVehicles() => new("Rows") { new BackgroundVehicles { Vehicles = _backgroundVehicles } };
}
