namespace Fenwaith.Content;

/// <summary>
/// The scene behind the menu. The selected vehicle or vehicle part stands in the centre, with rows of other vehicles behind it, and the
/// floor reflects them all. Each page of the menu selects one of several views. A view is a node with the path of the camera and the models
/// that only this view shows.
/// </summary>
public static class Hangar
{
    private const float CameraSeconds = 0.5f, StandRadius = 4.6f, VehicleSpacing = 11;
    private const float RingRadius = 6.5f, TurntableRadius = 1.75f, ForwardOffset = 0.8f;

    /// <summary>Heading of the vehicles in degrees. They face the camera and a little to the right.</summary>
    private const float FrontHeading = 143;
    /// <summary>Heading of a cannon without a vehicle, in degrees. It is seen from the side.</summary>
    private const float SideHeading = 112;

    /// <summary>Camera position and target that show the central stand to the left of a side panel.</summary>
    private static readonly (Vector3 Position, Vector3 Target) _sidePanelCamera = (new(2.6f, 2.9f, -12.4f), new(2.6f, 1.75f, 0));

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

    public static int MaxVehiclesPerGarage => GarageScreen.Garages.Max(static garage => GetVehicles(garage).Length);

    /// <summary>The vehicles of a garage, in the order in which players can buy them.</summary>
    private static ImmutableArray<Tank> GetVehicles(GarageEnum garage) =>
        [.. Tanks.All.Where(tank => tank.Garage == garage).OrderBy(static tank => tank.Tier)];

    public static Node Build()
    {
        Atmosphere.Current = HangarAtmosphere;
        var camera = new Camera { IsMain = true };
        var cameraAspect = new CameraAspect { Camera = camera };
        var cameraNode = new Node("3DCamera", position: new(0, 3.1f, -13.5f)) { camera, cameraAspect };
        var backgroundVehicles = BuildBackgroundVehicles();
        var vehicleNode = new Node("VehiclePlace", position: new(0, Stands.Height, 0), rotation: new(0, FrontHeading, 0));
        var weaponNode = BuildCannonMount("WeaponPlace", isOn: false);
        var stand = Stands.Build(StandRadius, isLit: true).WithChildren(vehicleNode, weaponNode);
        var fireworks = Fireworks.Build();
        var (showroomView, showroomRotator) = BuildShowroomView(cameraNode, fireworks);
        var (garageView, garages) = BuildGarageView(cameraNode);
        var (upgradeView, carousel) = BuildUpgradeView(cameraNode);
        var views = new Dictionary<PathEnum, Node>
        {
            [PathEnum.MainMenu] = BuildMainMenuView(cameraNode),
            [PathEnum.ShowRoom] = showroomView,
            [PathEnum.TankSelectorInfo] = garageView,
            [PathEnum.Upgrades] = upgradeView,
            [PathEnum.BesidePanel] = BuildFixedView("BesidePanelView", cameraNode, _sidePanelCamera.Position, _sidePanelCamera.Target),
            [PathEnum.BesideWidePanel] = BuildFixedView("BesideWidePanelView", cameraNode, new(4.4f, 2.9f, -12.8f), new(4.4f, 1.75f, 0)),
        };
        var paths = new PathsManager { Views = views, CameraLens = cameraAspect };
        var manager = new GarageManager
        {
            pathsManager = paths,
            showRoomRotator = showroomRotator,
            Platform = stand,
            VehicleParent = vehicleNode,
            WeaponParent = weaponNode,
            BackgroundVehicles = backgroundVehicles,
            Fireworks = fireworks,
            garages = [.. garages.Paths.Select(static path => path.Node.Get<Garage>()!)],
        };
        return new Node("Hangar")
        {
            cameraNode,
            Hall.Build(),
            stand,
            backgroundVehicles,
            new Node("999_tanks") { paths, garages, carousel, new CameraPointController { Carousel = carousel }, manager },
        }.WithChildren([.. views.Values]);
    }

    /// <summary>A stand for a cannon without a vehicle.</summary>
    private static Node BuildCannonMount(string name, bool isOn = true) =>
        new(name, position: new(0, Stands.Height, 0), rotation: new(0, SideHeading, 0), isOn: isOn)
        {
            new GunMount.MountNode { Mount = HangarModels.StandMount, HasPost = true },
        };

    /// <summary>The vehicles in the background of the hangar.</summary>
    internal static Node BuildBackgroundVehicles() => new("Rows") { new BackgroundVehicles { Vehicles = _backgroundVehicles } };

    /// <summary>The view of the main menu. The camera moves slowly back and forth in front of the selected vehicle.</summary>
    private static Node BuildMainMenuView(Node cameraNode)
    {
        var lookTarget = BuildLookTarget(0, 1.7f, 0);
        Vector3[] points = [.. Enumerable.Range(-2, 5).Select(static step => GetArcPoint(step * 0.07f))];
        var path = new CameraPath
        {
            Points = points,
            CameraNode = cameraNode,
            Target = lookTarget,
            Mode = PathMode.BackAndForth,
            Seconds = 26,
            AutoPlay = true,
            TransitionSeconds = CameraSeconds,
        };
        path.Seek(0.5f);
        return new("MainMenuView") { path, lookTarget };

        static Vector3 GetArcPoint(float angle) => new(13.5f * MathF.Sin(angle), 3.1f, -13.5f * MathF.Cos(angle));
    }

    private static (Node View, CameraRouteRotator Rotator) BuildShowroomView(Node cameraNode, Node fireworks)
    {
        var centre = BuildLookTarget(0, 1, 0).WithChildren(fireworks); // the fireworks stay behind the displayed item
        var rotator = new CameraRouteRotator { Centre = centre };
        var path = new CameraPath { CameraNode = cameraNode, Target = centre, TransitionSeconds = CameraSeconds };
        return (new("ShowRoomView", isOn: false) { centre, new Node("Orbit") { rotator, path } }, rotator);
    }

    /// <summary>
    /// The view of the garages, with a row of vehicles for each garage. The selected vehicle stands to the left of the panel that describes
    /// it.
    /// </summary>
    private static (Node View, CameraMovementPaths Paths) BuildGarageView(Node cameraNode)
    {
        var garageRows = GarageScreen.Garages.Select(BuildGarageRow).ToArray();
        var paths = garageRows.Select(static garageRow => garageRow.Get<CameraMovementController>()!);
        var view = BuildFixedView("GarageView", cameraNode, _sidePanelCamera.Position, _sidePanelCamera.Target).WithChildren(garageRows);
        return (view, new() { Paths = [.. paths] });
    }

    private static Node BuildGarageRow(GarageEnum garage)
    {
        var node = new Node(garage.ToString());
        var points = new List<CameraMovementPoint>();
        var tankIds = new List<TankId>();
        var vehicles = GetVehicles(garage);
        for (var i = 0; i < vehicles.Length; i++)
        {
            var point = new CameraMovementPoint { TankID = vehicles[i].GetTankID() };
            var tankId = new TankId { Point = point };
            points.Add(point);
            tankIds.Add(tankId);
            var vehicleNode = new Node("Place", position: new(0, Stands.Height, 0), rotation: new(0, FrontHeading, 0)) { point, tankId };
            node.Add(Stands.Build(StandRadius, isLit: true).PlaceAt(i * VehicleSpacing, 0).WithChildren(vehicleNode));
        }
        var row = new CameraMovementController { GarageType = garage, Points = points, Spacing = VehicleSpacing };
        return node.With(row, new Garage { VehicleRow = row, tankInGarage = tankIds });
    }

    private static (Node View, UpgradeCarousel Carousel) BuildUpgradeView(Node cameraNode)
    {
        var ring = new Node("Ring", position: new(0, 0, RingRadius));
        var view = BuildFixedView("UpgradeView", cameraNode, new(1.55f, 2.2f, -7.2f), new(1.55f, 1.15f, 0)).WithChildren(ring);
        return (view, new() { Ring = ring, Radius = RingRadius });
    }

    /// <summary>A view with a fixed camera.</summary>
    private static Node BuildFixedView(string name, Node cameraNode, Vector3 position, Vector3 target)
    {
        var lookTarget = BuildLookTarget(target.X, target.Y, target.Z);
        var path = new CameraPath { Points = [position], CameraNode = cameraNode, Target = lookTarget, TransitionSeconds = CameraSeconds };
        return new(name, isOn: false) { path, lookTarget };
    }

    private static Node BuildLookTarget(float x, float y, float z) => new("LookedAt", position: new(x, y, z));

    /// <summary>Moves a stand to its position in the hall.</summary>
    internal static Node PlaceAt(this Node stand, float x, float z)
    {
        stand.LocalPosition = new(x, 0, z);
        return stand;
    }

    /// <summary>The turntable on which the parts of a vehicle are shown.</summary>
    [Resource("HANGAR/Turntable")]
    internal static Node BuildTurntable()
    {
        var item = BuildCannonMount("Item");
        var litStand = Stands.Build(TurntableRadius, isLit: true);
        var darkStand = Stands.Build(TurntableRadius, isLit: false);
        litStand.IsOn = false;
        var sparks = new Emitter
        {
            Shape = ParticleShape.Glow, IsEmitting = false, EmissionRate = 9, Loops = true, Lifetime = 2.2f,
            StartSpeed = 0.9f,
            StartRadius = TurntableRadius, StartSize = 0.05f,
            StartColor = Theme.PrimaryColor, EndColor = Theme.PrimaryColor.Fade(0),
        };
        var effect = new Node("Effect", position: new(0, Stands.Height, 0), rotation: new(-90, 0, 0)) { sparks };
        var movingNode = new Node("MoveObject") { litStand, darkStand, item, effect };
        var activePoint = new Node("ActivePoint", position: new(0, 0, -ForwardOffset));
        var hub = new UpgradeUIHub
        {
            Item = item,
            LitStand = litStand,
            DarkStand = darkStand,
            MoveObject = movingNode,
            ActivePoint = activePoint,
            Effect = sparks,
        };
        return new("Turntable") { hub, movingNode, activePoint };
    }
}
