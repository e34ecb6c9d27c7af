using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// The base class of scenes in which several vehicles drive side by side over a test track with level ground, a kerb, bumps and a slope.
/// </summary>
public abstract class CourseScene : VisualScene
{
    protected static readonly Vector3 Start = new(100, 5, 60);

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 } };

    protected List<ScriptedDriver> Drivers { get; } = [];

    public override Node Build()
    {
        var floor = new MeshBuilder().Use(0xC8A878, 1);
        const int cells = 100;
        const float size = 300;
        var heights = new float[cells + 1, cells + 1];
        for (var z = 0; z <= cells; z++)
            for (var x = 0; x <= cells; x++) heights[z, x] = Height(x * size / cells, z * size / cells);
        for (var z = 0; z < cells; z++)
            for (var x = 0; x < cells; x++)
            {
                floor.Use((x + z) % 2 == 0 ? 0xC8A878 : 0xC2A070, 1);
                floor.Quad(At(x, z), At(x + 1, z), At(x + 1, z + 1), At(x, z + 1));
            }
        return new("Course")
        {
            _camera,
            SceneHelpers.Managers(),
            BattleEffects.Managers(),
            new Node("Floor", tag: "Terrain", layer: Layers.GetNumber("Terrain"))
            {
                new Terrain { Heights = heights, Width = size, Length = size },
                floor.Shown(MaterialKind.Ground),
            },
            Block(new(16, 0.15f, 30), new(60, 0.3f, 0.6f)),
        };

        Vector3 At(int x, int z) => new(x * size / cells, heights[z, x], z * size / cells);
    }

    /// <summary>
    /// Places the vehicles in a row, and puts them alternately into both teams. One frame later, <see cref="Begin"/> has to be called.
    /// </summary>
    protected void LineUp(params ReadOnlySpan<Tank> models)
    {
        foreach (var model in models)
        {
            var place = Start + new Vector3(Drivers.Count * 7, 0.2f, 0);
            Drivers.Add(ScriptedDriver.Make(model, place, isTeamA: Drivers.Count % 2 == 0));
        }
    }

    protected void Begin()
    {
        var battle = GameManager.Instance!;
        foreach (var driver in Drivers) battle.AddTankToPools(driver.Vehicle);
        battle.StartTheGame();
    }

    /// <summary>Places the camera and points it at a target, both relative to the start of the first vehicle.</summary>
    protected void Look(Vector3 from, Vector3 to) =>
        _camera.Place(Start + from, Rotations.LookAlong(to - from, Vector3.UnitY));

    /// <summary>Points the camera at one of the vehicles.</summary>
    protected void Follow(int driver, Vector3 from, float height = 1)
    {
        var place = Drivers[driver].Node.Position - Start;
        Look(place + from, place + new Vector3(0, height, 0));
    }

    protected void Drive(float accel, float steer)
    {
        foreach (var driver in Drivers) (driver.Accel, driver.Steer) = (accel, steer);
    }

    /// <summary>Creates a solid block, placed relative to the start of the first vehicle.</summary>
    protected static Node Block(Vector3 at, Vector3 size, Color? color = null)
    {
        var block = DebugShapes.Box(size, color ?? 0x8C8F96);
        block.LocalPosition = Start + at;
        block.Layer = 0;
        block.Add(new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z) });
        return block;
    }

    protected virtual float Height(float x, float z)
    {
        var slope = MathF.Tan(16 * MathF.PI / 180) * Math.Clamp(z - 160, 0, 40);
        var waves = 0.15f * MathF.Sin(x / 5) * Math.Clamp((z - 100) / 20, 0, 1);
        return Start.Y + slope + waves;
    }
}
