namespace Fenwaith.Game;

/// <summary>Options for developers. They are off when the game starts.</summary>
public static class DebugOptions
{
    static DebugOptions() => GameHost.GameStarting += static () =>
    {
        ShowsRays = false;
        ReportsBattleEvents = false;
        LogsPrices = false;
    };

    public static bool ShowsRays { get; set; } // shows the rays of crosshairs and guns
    public static bool ReportsBattleEvents { get; set; } // to the server, and shows the room's name with the results

    /// <summary>Logs how upgrade prices are calculated. If the preference "devlog" is 1, also sends logs to the server.</summary>
    public static bool LogsPrices { get; set; }
}

/// <summary>Draws lines in the world. Each is visible for one frame.</summary>
public static class DebugLine
{
    private static readonly Lazy<Mesh> _mesh = new(static () =>
    {
        var line = new MeshBuilder();
        line.AddLathe(default, Vector3.UnitZ, 4, new Ring(0, 0.005f), new Ring(1, 0.005f));
        return line.ToMesh();
    });

    public static void Draw(Vector3 from, Vector3 to, Color color)
    {
        if (from == to) return;
        var model = new Model { Mesh = _mesh.Value, Materials = { new Material(MaterialKind.Outline, color) } };
        Scenes.Root.Add(new Node("Line", position: from, scale: new(1, 1, Vector3.Distance(from, to))) { model });
        model.Node.Rotation = Rotations.LookAlong(to - from, Vector3.UnitY);
        model.Begin(DestroyAfterFrame(model.Node));
    }

    private static IEnumerator<Wait> DestroyAfterFrame(Node line)
    {
        yield return Wait.UntilDrawn();
        line.Destroy();
    }
}
