namespace Fenwaith.Content;

/// <summary>
/// The scene behind the menu. The selected vehicle or vehicle part stands in the centre, with rows of other vehicles behind it, and the
/// floor reflects them all. Each page of the menu selects one of several views. A view is a node with the path of the camera and the models
/// that only this view shows.
/// </summary>
public static class Hangar
{
    private const float CameraSeconds = 0.5f, StandRadius = 4.6f, VehicleSpacing = 11;
    private const float RingRadius = 6.5f, TurntableRadius = 1.75f, StepForward = 0.8f;

    /// <summary>Heading of the vehicles in degrees. They face the camera and a little to the right.</summary>
    private const float FrontHeading = 143;
    /// <summary>Heading of a cannon without a vehicle, in degrees. It is seen from the side.</summary>
    private const float SideHeading = 112;

    /// <summary>Camera position and target that show the central stand to the left of a side panel.</summary>
    private static readonly (Vector3 From, Vector3 To) _besidePanel = (new(2.6f, 2.9f, -12.4f), new(2.6f, 1.75f, 0));

    public static readonly Atmosphere Air = new()
    {
        ToSun = new(-0.62f, 1.3f, -0.7f),
        Sun = 0xFFE9CC,
        SunPower = 1.5f,
        SunGlow = Color.Black,
        AmbientUp = 0xA4C0F0,
        AmbientDown = 0x66718F,
        AmbientPower = 0.56f,
        Horizon = 0x2C3854,
        Middle = 0x2C3854,
        Zenith = 0x1A2238,
        FogReach = 46,
        Shadow = 0x0C111E,
        RimLight = 1.5f,
        HasGrain = false,
    };

    /// <summary>Vehicles in the background, with their positions.</summary>
    private static readonly (Tank Tank, float X, float Z)[] _rows =
    [
        (Tanks.Trident, -8.6f,  10.5f),
        (Tanks.Gecko,    8.8f,  10.5f),
        (Tanks.Draco,   16,     16),
        (Tanks.Seth,   -15.5f,  16),
        (Tanks.Raven,   -7.2f,  21),
        (Tanks.Rapier,   7.4f,  21.5f),
    ];

    public static int MaxVehiclesInGarage => GarageScreen.Garages.Max(static garage => VehiclesIn(garage).Length);

    /// <summary>The vehicles of a garage, in the order in which players can buy them.</summary>
    private static ImmutableArray<Tank> VehiclesIn(GarageEnum garage) =>
        [.. Tanks.All.Where(tank => tank.Garage == garage).OrderBy(static tank => tank.Tier)];

    public static Node Build()
    {
        Atmosphere.Current = Air;
        var camera = new Camera { IsMain = true };
        var lens = new CameraAspect { Camera = camera };
        var eye = new Node("3DCamera", at: new(0, 3.1f, -13.5f)) { camera, lens };
        var rows = Rows();
        var vehicle = new Node("VehiclePlace", at: new(0, Stands.Height, 0), turn: new(0, FrontHeading, 0));
        var weapon = CannonStand("WeaponPlace", isOn: false);
        var stand = Stands.Build(StandRadius, isLit: true).And(vehicle, weapon);
        var fireworks = Fireworks.Build();
        var (showroomView, rotator) = BuildShowroomView(eye, fireworks);
        var views = new Dictionary<PathEnum, Node>
        {
            [PathEnum.MainMenu] = BuildMainMenuView(eye),
            [PathEnum.ShowRoom] = showroomView,
            [PathEnum.TankSelectorInfo] = Garages(eye, out var garages),
            [PathEnum.Upgrades] = Upgrades(eye, out var hubs),
            [PathEnum.BesidePanel] = Still("BesidePanelView", eye, _besidePanel.From, _besidePanel.To),
            [PathEnum.BesideWidePanel] = Still("BesideWidePanelView", eye, new(4.4f, 2.9f, -12.8f), new(4.4f, 1.75f, 0)),
        };
        var paths = new PathsManager { Views = views, Lens = lens };
        var manager = new GarageManager
        {
            pathsManager = paths,
            showRoomRotator = rotator,
            Stand = stand,
            VehiclePlace = vehicle,
            WeaponPlace = weapon,
            Rows = rows,
            Fireworks = fireworks,
            garages = [.. garages.Paths.Select(static path => path.Node.Get<Garage>()!)],
        };
        return new Node("Hangar")
        {
            eye,
            Hall.Build(),
            stand,
            rows,
            new Node("999_tanks") { paths, garages, hubs, manager },
        }.And([.. views.Values]);
    }

    /// <summary>A stand for a cannon without a vehicle.</summary>
    private static Node CannonStand(string name, bool isOn = true) =>
        new(name, at: new(0, Stands.Height, 0), turn: new(0, SideHeading, 0), on: isOn)
        {
            new GunMount.Joint { Mount = HangarModels.StandMount, HasPost = true },
        };

    /// <summary>The vehicles in the background of the hangar.</summary>
    internal static Node Rows() => new("Rows") { new HangarRows { Rows = _rows } };

    /// <summary>The view of the main menu. The camera moves slowly back and forth in front of the selected vehicle.</summary>
    private static Node BuildMainMenuView(Node eye)
    {
        var lookedAt = LookTarget(0, 1.7f, 0);
        Vector3[] arc = [.. Enumerable.Range(-2, 5).Select(static step => OnArc(step * 0.07f))];
        var path = new CameraPath
        {
            Points = arc,
            CameraNode = eye,
            LooksAt = lookedAt,
            Mode = PathMode.BackAndForth,
            Seconds = 26,
            AutoPlay = true,
            TransitionSeconds = CameraSeconds,
        };
        path.Seek(0.5f);
        return new("MainMenuView") { path, lookedAt };

        static Vector3 OnArc(float angle) => new(13.5f * MathF.Sin(angle), 3.1f, -13.5f * MathF.Cos(angle));
    }

    private static (Node View, CameraRouteRotator Rotator) BuildShowroomView(Node eye, Node fireworks)
    {
        var middle = LookTarget(0, 1, 0).And(fireworks); // the fireworks stay behind the displayed item
        var rotator = new CameraRouteRotator { Centre = middle };
        var path = new CameraPath { CameraNode = eye, LooksAt = middle, TransitionSeconds = CameraSeconds };
        return (new("ShowRoomView", on: false) { middle, new Node("Orbit") { rotator, path } }, rotator);
    }

    /// <summary>
    /// The view of the garages, with a row of vehicles for each garage. The selected vehicle stands to the left of the panel that describes
    /// it.
    /// </summary>
    private static Node Garages(Node eye, out CameraMovementPaths paths)
    {
        var routes = GarageScreen.Garages.Select(Route).ToArray();
        paths = new() { Paths = [.. routes.Select(static route => route.Get<CameraMovementController>()!)] };
        return Still("GarageView", eye, _besidePanel.From, _besidePanel.To).And(routes);
    }

    private static Node Route(GarageEnum garage)
    {
        var route = new Node(garage.ToString());
        var points = new List<CameraMovementPoint>();
        var spots = new List<TankId>();
        var vehicles = VehiclesIn(garage);
        for (var i = 0; i < vehicles.Length; i++)
        {
            var point = new CameraMovementPoint { TankID = vehicles[i].GetTankID() };
            var spot = new TankId { Point = point };
            points.Add(point);
            spots.Add(spot);
            var place = new Node("Place", at: new(0, Stands.Height, 0), turn: new(0, FrontHeading, 0)) { point, spot };
            route.Add(Stands.Build(StandRadius, isLit: true).PlaceAt(i * VehicleSpacing, 0).And(place));
        }
        var row = new CameraMovementController { GarageType = garage, Points = points, Spacing = VehicleSpacing };
        return route.With(row, new Garage { Row = row, tankInGarage = spots });
    }

    private static Node Upgrades(Node eye, out CameraPointController hubs)
    {
        var ring = new Node("Ring", at: new(0, 0, RingRadius));
        hubs = new() { Ring = ring, Radius = RingRadius };
        return Still("UpgradeView", eye, new(1.55f, 2.2f, -7.2f), new(1.55f, 1.15f, 0)).And(ring);
    }

    /// <summary>A view with a fixed camera.</summary>
    private static Node Still(string name, Node eye, Vector3 from, Vector3 to)
    {
        var lookedAt = LookTarget(to.X, to.Y, to.Z);
        var path = new CameraPath { Points = [from], CameraNode = eye, LooksAt = lookedAt, TransitionSeconds = CameraSeconds };
        return new(name, on: false) { path, lookedAt };
    }

    private static Node LookTarget(float x, float y, float z) => new("LookedAt", at: new(x, y, z));

    /// <summary>Moves a stand to its position in the hall.</summary>
    internal static Node PlaceAt(this Node stand, float x, float z)
    {
        stand.LocalPosition = new(x, 0, z);
        return stand;
    }

    /// <summary>The turntable on which the parts of a vehicle are shown.</summary>
    [Resource("HANGAR/Turntable")]
    internal static Node Turntable()
    {
        var item = CannonStand("Item");
        var lit = Stands.Build(TurntableRadius, isLit: true);
        var dark = Stands.Build(TurntableRadius, isLit: false);
        lit.IsOn = false;
        var sparks = new Emitter
        {
            Shape = ParticleForm.Glow, IsEmitting = false, Rate = 9, Loops = true, Lifetime = 2.2f,
            StartSpeed = 0.9f,
            StartRadius = TurntableRadius, StartSize = 0.05f,
            StartColor = Theme.Action, EndColor = Theme.Action.Fade(0),
        };
        var effect = new Node("Effect", at: new(0, Stands.Height, 0), turn: new(-90, 0, 0)) { sparks };
        var moved = new Node("MoveObject") { lit, dark, item, effect };
        var front = new Node("ActivePoint", at: new(0, 0, -StepForward));
        var hub = new UpgradeUIHub
        {
            Item = item,
            LitStand = lit,
            DarkStand = dark,
            MoveObject = moved,
            ActivePoint = front,
            Effect = sparks,
        };
        return new("Turntable") { hub, moved, front };
    }
}
