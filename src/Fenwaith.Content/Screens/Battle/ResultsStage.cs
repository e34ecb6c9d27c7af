namespace Fenwaith.Content;

/// <summary>The scene behind the results. It shows the team's best vehicles in a desert, with the player's vehicle in the centre.</summary>
public static class ResultsStage
{
    private const float GroundRadius = 600;

    /// <summary>Height of the panels when the table lists the whole team.</summary>
    private const float PanelsHeight = 525;
    /// <summary>Height of the panels when the table lists only the player.</summary>
    private const float SinglePlayerPanelsHeight = 390;

    /// <summary>
    /// Positions and headings of the vehicles, to the left of the reward panel. The positions are multiplied by the scale of the largest
    /// vehicle, so that small vehicles fill the screen too.
    /// </summary>
    private static readonly (float X, float Z, float Heading)[] _vehiclePositions = [(-2.2f, 0, 205), (2.9f, 5, 210), (-8.2f, 5, 150)];

    public static Node Build(GameStats stats)
    {
        Atmosphere.Current = new();
        var players = stats.GetMyTeamPlayersSortedByXP().OrderByDescending(static player => player.IsMine).Take(_vehiclePositions.Length);
        Tank[] vehicles = [.. players.Select(static player => Tanks.Get(player.TankId))];
        // Vehicles are sorted by height, because the headline would cover a tall vehicle in the last position.
        vehicles = [.. vehicles.Take(1), .. vehicles.Skip(1).OrderByDescending(GetHeight)];
        var scales = vehicles.Select(static tank => VehicleTemplates.GetDesign(tank).Scale);
        // the list is empty for players who leave early, because they don't have a team yet
        var maxScale = scales.DefaultIfEmpty(1).Max();
        var camera = new Camera
        {
            IsMain = true,
            FieldOfView = 44,
            IsCloseUp = true,
            IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality,
        };
        var panelsHeight = stats.GameResult == GameResultEnum.NA ? SinglePlayerPanelsHeight : PanelsHeight;
        var stage = new Node("Stage")
        {
            new Node("Land") { new Model { Mesh = _landMesh.Value, Materials = { new Material(MaterialKind.Ground, Color.White) } } },
            new Node("Rocks") { new Model { Mesh = _rocksMesh.Value } },
            new Node("Camera") { camera, new ResultsCamera { Camera = camera, Scale = maxScale, PanelsHeight = panelsHeight } },
        };
        foreach (var (tank, (x, z, heading)) in vehicles.Zip(_vehiclePositions))
            stage.Add(BuildVehicle(tank, new Vector3(x, 0, z) * maxScale, heading));
        return stage;
    }

    private static Node BuildVehicle(Tank tank, Vector3 position, float heading)
    {
        var design = VehicleTemplates.GetDesign(tank);
        var vehicle = VehicleShape.GetShape(design).BuildModel(VehiclePaints.FriendColor);
        vehicle.LocalPosition += position + new Vector3(0, GetFlyingHeight(design), 0);
        vehicle.LocalAngles = new(0, heading, 0);
        return vehicle;
    }

    private static float GetFlyingHeight(VehicleDesign design) => design.Kind == VehicleKind.Flying ? 2 : 0;

    private static float GetHeight(Tank tank)
    {
        var design = VehicleTemplates.GetDesign(tank);
        return VehicleShape.GetShape(design).Bounds.Max.Y + GetFlyingHeight(design);
    }

    /// <summary>Flat ground that ends in the haze. It consists of patches in slightly different colours.</summary>
    private static readonly Lazy<Mesh> _landMesh = new(static () =>
    {
        var mesh = new MeshBuilder();
        const int stepCount = 24;
        for (var x = -stepCount; x < stepCount; x++)
            for (var z = -stepCount; z < stepCount; z++)
            {
                mesh.UsePaint(((Color)0xDDAF74).Mix(0xD2A166, Noise.GetValue(x * 97 + z, 1)), 1);
                var (a, b, c, d) = (GetPosition(x, z), GetPosition(x, z + 1), GetPosition(x + 1, z + 1), GetPosition(x + 1, z));
                mesh.AddTriangle(a, c, b);
                mesh.UsePaint(((Color)0xDDAF74).Mix(0xD2A166, Noise.GetValue(x * 97 + z, 2)), 1);
                mesh.AddTriangle(a, d, c);
            }
        return mesh.ToMesh();

        // The ground consists of small squares near the vehicles, and of large ones far away.
        static Vector3 GetPosition(int x, int z) =>
            new(GetCoordinate(x + Noise.GetValue(x * 31 + z, 3)), 0, GetCoordinate(z + Noise.GetValue(x * 31 + z, 4)));
        static float GetCoordinate(float step) => GroundRadius * MathF.CopySign(MathF.Pow(MathF.Abs(step) / stepCount, 2.2f), step);
    });

    /// <summary>Mesas on the horizon, and a few stones and plants nearby.</summary>
    private static readonly Lazy<Mesh> _rocksMesh = new(static () =>
    {
        Color[] rockColors = [0xC9754A, 0xB5603D, 0xD88C5A];
        Color topColor = 0xE6AE74;
        var mesh = new MeshBuilder();
        for (var i = 0; i < 9; i++)
        {
            var rock = new LayeredRock(i, Radius: 19 + 9 * Noise.GetValue(i, 7), Height: 17 + 20 * Noise.GetValue(i, 8), LayerCount: 4)
            {
                Colors = rockColors, TopColor = topColor, SideCount = 11,
            };
            AddAtPosition(-170 + 42 * i + 14 * Noise.GetValue(i, 5), 95 + 70 * Noise.GetValue(i, 6), () => rock.AddTo(mesh));
        }
        foreach (var (x, z, seed) in new[] { (-19f, 21f, 1), (15.5f, 17f, 2), (27f, 38f, 3), (-4f, 30f, 4) })
            AddAtPosition(x, z, () => Rocks.AddCoverRock(mesh, seed, rockColors, topColor));
        foreach (var (x, z, seed) in new[] { (-13f, 27f, 0), (21f, 24f, 1), (5f, 44f, 2), (-34f, 46f, 1) })
            AddAtPosition(x, z, () => Cactus.AddTo(mesh, seed));
        return mesh.ToMesh();

        void AddAtPosition(float x, float z, Action addObject) => mesh.WithTransform(Matrix4x4.CreateTranslation(x, 0, z), addObject);
    });
}
