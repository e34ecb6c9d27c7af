namespace Fenwaith.Content;

/// <summary>The best of the own side on open land behind the results, the player's vehicle in the middle.</summary>
public static class ResultsStage
{
    private const float Reach = 600;

    private static readonly (float X, float Z, float Turn)[] _places = [(0.8f, 0, 205), (9, 5.5f, 215), (-7, 6.5f, 150)];

    public static Node Build(GameStats stats)
    {
        Atmosphere.Now = new();
        var stage = new Node("Stage")
        {
            new Node("Land") { new Model { Mesh = _land.Value, Materials = { new Material(MaterialKind.Ground, Color.White) } } },
            new Node("Camera", at: new(0, 4.6f, -18), turn: new(21, 0, 0)) { new Camera { IsMain = true, FieldOfView = 44 } },
        };
        var best = stats.GetMyTeamPlayersSortedByXP().OrderByDescending(static player => player.IsMine).Take(_places.Length);
        foreach (var (player, (x, z, turn)) in best.Zip(_places)) stage.Add(Vehicle(TankManager.Instance.GetTank(player.TankId), new(x, 0, z), turn));
        return stage;
    }

    private static Node Vehicle(Tank tank, Vector3 at, float turn)
    {
        var design = VehicleTemplates.DesignOf(tank);
        var vehicle = VehicleShape.Of(design).Build(Paints.Friend);
        vehicle.LocalPosition += at + new Vector3(0, design.Kind == VehicleKind.Flying ? 2 : 0, 0);
        vehicle.LocalAngles = new(0, turn, 0);
        return vehicle;
    }

    /// <summary>Level ground that ends in the haze, with a few large patches.</summary>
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

        // Small squares near the vehicles, large ones far away.
        static Vector3 Place(int x, int z) => new(Far(x + Noise.At(x * 31 + z, 3)), 0, Far(z + Noise.At(x * 31 + z, 4)));
        static float Far(float step) => Reach * MathF.CopySign(MathF.Pow(MathF.Abs(step) / steps, 2.2f), step);
    });
}
