namespace Fenwaith.Content;

/// <summary>The scene behind the results. It shows the team's best vehicles in a desert, with the player's vehicle in the centre.</summary>
public static class ResultsStage
{
    private const float GroundRadius = 600;

    /// <summary>Height of the panels when the table lists the whole team.</summary>
    private const float PanelsHeight = 525;
    /// <summary>Height of the panels when the table lists only the player.</summary>
    private const float LowPanelsHeight = 390;

    /// <summary>
    /// Positions and headings of the vehicles, to the left of the reward panel. The positions are multiplied by the scale of the largest
    /// vehicle, so that small vehicles fill the screen too.
    /// </summary>
    private static readonly (float X, float Z, float Turn)[] _places = [(-2.2f, 0, 205), (2.9f, 5, 210), (-8.2f, 5, 150)];

    public static Node Build(GameStats stats)
    {
        Atmosphere.Current = new();
        var players = stats.GetMyTeamPlayersSortedByXP().OrderByDescending(static player => player.IsMine).Take(_places.Length);
        Tank[] best = [.. players.Select(static player => TankManager.Instance.GetTank(player.TankId))];
        // the headline covers the last position, so the lowest vehicle stands there
        best = [.. best.Take(1), .. best.Skip(1).OrderByDescending(HeightOf)];
        var scales = best.Select(static tank => VehicleTemplates.GetDesign(tank).Scale);
        var scale = scales.DefaultIfEmpty(1).Max(); // players who leave early don't have a team yet
        var camera = new Camera
        {
            IsMain = true,
            FieldOfView = 44,
            IsCloseUp = true,
            IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality,
        };
        var panels = stats.GameResult == GameResultEnum.NA ? LowPanelsHeight : PanelsHeight;
        var stage = new Node("Stage")
        {
            new Node("Land") { new Model { Mesh = _land.Value, Materials = { new Material(MaterialKind.Ground, Color.White) } } },
            new Node("Rocks") { new Model { Mesh = _rocks.Value } },
            new Node("Camera") { camera, new ResultsCamera { Camera = camera, Scale = scale, PanelsHeight = panels } },
        };
        foreach (var (tank, (x, z, turn)) in best.Zip(_places))
            stage.Add(Vehicle(tank, new Vector3(x, 0, z) * scale, turn));
        return stage;
    }

    private static Node Vehicle(Tank tank, Vector3 at, float turn)
    {
        var design = VehicleTemplates.GetDesign(tank);
        var vehicle = VehicleShape.Of(design).Build(Paints.Friend);
        vehicle.LocalPosition += at + new Vector3(0, GetFlyingHeight(design), 0);
        vehicle.LocalAngles = new(0, turn, 0);
        return vehicle;
    }

    private static float GetFlyingHeight(VehicleDesign design) => design.Kind == VehicleKind.Flying ? 2 : 0;

    private static float HeightOf(Tank tank)
    {
        var design = VehicleTemplates.GetDesign(tank);
        return VehicleShape.Of(design).Bounds.High.Y + GetFlyingHeight(design);
    }

    /// <summary>Flat ground that ends in the haze. It consists of patches in slightly different colours.</summary>
    private static readonly Lazy<Mesh> _land = new(static () =>
    {
        var mesh = new MeshBuilder();
        const int steps = 24;
        for (var x = -steps; x < steps; x++)
            for (var z = -steps; z < steps; z++)
            {
                mesh.Use(((Color)0xDDAF74).Mix(0xD2A166, Noise.At(x * 97 + z, 1)), 1);
                var (a, b, c, d) = (Place(x, z), Place(x, z + 1), Place(x + 1, z + 1), Place(x + 1, z));
                mesh.Triangle(a, c, b);
                mesh.Use(((Color)0xDDAF74).Mix(0xD2A166, Noise.At(x * 97 + z, 2)), 1);
                mesh.Triangle(a, d, c);
            }
        return mesh.ToMesh();

        // The ground consists of small squares near the vehicles, and of large ones far away.
        static Vector3 Place(int x, int z) =>
            new(Far(x + Noise.At(x * 31 + z, 3)), 0, Far(z + Noise.At(x * 31 + z, 4)));
        static float Far(float step) => GroundRadius * MathF.CopySign(MathF.Pow(MathF.Abs(step) / steps, 2.2f), step);
    });

    /// <summary>Mesas on the horizon, and a few stones and plants nearby.</summary>
    private static readonly Lazy<Mesh> _rocks = new(static () =>
    {
        Color[] rock = [0xC9754A, 0xB5603D, 0xD88C5A];
        Color top = 0xE6AE74;
        var mesh = new MeshBuilder();
        for (var i = 0; i < 9; i++)
        {
            var (radius, height) = (19 + 9 * Noise.At(i, 7), 17 + 20 * Noise.At(i, 8));
            At(-170 + 42 * i + 14 * Noise.At(i, 5), 95 + 70 * Noise.At(i, 6), () =>
                Rocks.Layers(mesh, i, radius, height, 4, 0.34f, 0.42f, rock, top, 11));
        }
        foreach (var (x, z, seed) in new[] { (-19f, 21f, 1), (15.5f, 17f, 2), (27f, 38f, 3), (-4f, 30f, 4) })
            At(x, z, () => Rocks.CoverRock(mesh, seed, rock, top));
        foreach (var (x, z, seed) in new[] { (-13f, 27f, 0), (21f, 24f, 1), (5f, 44f, 2), (-34f, 46f, 1) })
            At(x, z, () => Plants.Cactus(mesh, seed));
        return mesh.ToMesh();

        void At(float x, float z, Action add) => mesh.At(Matrix4x4.CreateTranslation(x, 0, z), add);
    });
}
