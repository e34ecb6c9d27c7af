using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// The base class of scenes in which several vehicles drive side by side over a test track with level ground, a kerb, bumps and a slope.
/// </summary>
public abstract class CourseScene : VisualScene
{
    protected static readonly Vector3 StartPosition = new(100, 5, 60);

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 } };

    protected List<ScriptedDriver> Drivers { get; } = [];

    public override Node Build()
    {
        var floorMesh = new MeshBuilder().UseFlatPaint(0xC8A878);
        const int cellCount = 100;
        const float size = 300;
        var heights = new float[cellCount + 1, cellCount + 1];
        for (var z = 0; z <= cellCount; z++)
            for (var x = 0; x <= cellCount; x++) heights[z, x] = GetHeight(x * size / cellCount, z * size / cellCount);
        for (var z = 0; z < cellCount; z++)
            for (var x = 0; x < cellCount; x++)
            {
                floorMesh.UseFlatPaint((x + z) % 2 == 0 ? 0xC8A878 : 0xC2A070);
                floorMesh.AddQuad(GetCorner(x, z), GetCorner(x + 1, z), GetCorner(x + 1, z + 1), GetCorner(x, z + 1));
            }
        return new("Course")
        {
            _camera,
            SceneHelpers.CreateManagers(),
            BattleEffects.BuildManagers(),
            new Node("Floor", tag: "Terrain", layer: Layers.GetNumber("Terrain"))
            {
                new Terrain { Heights = heights, Width = size, Length = size },
                floorMesh.ToModel(MaterialKind.Ground),
            },
            CreateBlock(new(16, 0.15f, 30), new(60, 0.3f, 0.6f)),
        };

        Vector3 GetCorner(int x, int z) => new(x * size / cellCount, heights[z, x], z * size / cellCount);
    }

    /// <summary>
    /// Places the vehicles in a row, and puts them alternately into both teams. One frame later, <see cref="StartBattle"/> has to be called.
    /// </summary>
    protected void AddVehicles(params ReadOnlySpan<Tank> models)
    {
        foreach (var model in models)
        {
            var position = StartPosition + new Vector3(Drivers.Count * 7, 0.2f, 0);
            Drivers.Add(ScriptedDriver.CreateVehicle(model, position, isTeamA: Drivers.Count % 2 == 0));
        }
    }

    protected void StartBattle()
    {
        var battle = GameManager.Instance!;
        foreach (var driver in Drivers) battle.Vehicles.Add(driver.Vehicle);
        battle.StartTheGame();
    }

    /// <summary>Places the camera and points it at a target, both relative to the start of the first vehicle.</summary>
    protected void PlaceCamera(Vector3 cameraPosition, Vector3 target) =>
        _camera.Place(StartPosition + cameraPosition, Rotations.LookAlong(target - cameraPosition, Vector3.UnitY));

    /// <summary>Points the camera at one of the vehicles.</summary>
    protected void LookAtVehicle(int vehicleIndex, Vector3 cameraOffset, float height = 1)
    {
        var vehiclePosition = Drivers[vehicleIndex].Node.Position - StartPosition;
        PlaceCamera(vehiclePosition + cameraOffset, vehiclePosition + new Vector3(0, height, 0));
    }

    protected void SetControls(float throttle, float steering)
    {
        foreach (var driver in Drivers) (driver.Throttle, driver.Steering) = (throttle, steering);
    }

    /// <summary>Creates a solid block, placed relative to the start of the first vehicle.</summary>
    protected static Node CreateBlock(Vector3 position, Vector3 size, Color? color = null)
    {
        var block = DebugShapes.CreateBox(size, color ?? 0x8C8F96);
        block.LocalPosition = StartPosition + position;
        block.Layer = 0;
        block.Add(new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z) });
        return block;
    }

    protected virtual float GetHeight(float x, float z)
    {
        var slope = MathF.Tan(16 * MathF.PI / 180) * Math.Clamp(z - 160, 0, 40);
        var waves = 0.15f * MathF.Sin(x / 5) * Math.Clamp((z - 100) / 20, 0, 1);
        return StartPosition.Y + slope + waves;
    }
}
