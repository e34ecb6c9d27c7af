using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>All tracked vehicles drive side by side: off, over kerbs, round a bend, up a slope. The last one burns.</summary>
public sealed class TrackedCourseScene : VisualScene
{
    private static readonly Tank[] _models = [Tanks.Mosquito, Tanks.Reaper, Tanks.Bertha, Tanks.Trident, Tanks.Rapier, Tanks.RapierELITE];
    private static readonly Vector3 _start = new(100, 5, 60);

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 } };
    private readonly List<BotStandIn> _drivers = [];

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
        var course = new Node("Course")
        {
            _camera, new Node("GameManager") { new GameManager() },
            new Node("Floor", tag: "Terrain", layer: Layers.Number("Terrain")) { new Terrain { Heights = heights, Width = size, Length = size }, new Model { Mesh = floor.ToMesh(), Materials = { new Material(MaterialKind.Ground, Color.White) } } },
        };
        var kerb = Chalk.Box(new(60, 0.3f, 0.6f), 0x8C8F96);
        (kerb.LocalPosition, kerb.Layer) = (_start + new Vector3(16, 0.15f, 30), 0);
        kerb.Add(new Collider { Form = Form.Box(60, 0.3f, 0.6f) });
        course.Add(kerb);
        return course;

        Vector3 At(int x, int z) => new(x * size / cells, heights[z, x], z * size / cells);
    }

    public override IEnumerator<Wait> Play()
    {
        for (var i = 0; i < _models.Length; i++) _drivers.Add(BotStandIn.Make(_models[i], _start + new Vector3(i * 7, 0.2f, 0), isTeamA: i % 2 == 0));
        yield return Wait.Seconds(1);
        var battle = GameManager.Instance!;
        foreach (var driver in _drivers) battle.AddTankToPools(driver.Vehicle);
        battle.StartTheGame();
        Look(new(17, 4.5f, 17), new(17, 1, 0));
        yield return Photograph("start");
        Look(new(-5.5f, 1.6f, 3), new(0, 0.8f, 0));
        yield return Photograph("near");
        Drive(1, 0);
        yield return Wait.Seconds(3.9);
        Look(new(0, 5, 45), new(18, 1, 28));
        yield return Photograph("kerb");
        Drive(1, 0.5f);
        yield return Wait.Seconds(1.5);
        Drive(1, -0.5f);
        yield return Wait.Seconds(1.5);
        Look(_drivers[2].Node.Position - _start + new Vector3(-16, 9, 26), _drivers[2].Node.Position - _start);
        yield return Photograph("bend");
        Drive(1, 0);
        yield return Wait.Seconds(3.5);
        Look(_drivers[2].Node.Position - _start + new Vector3(-24, 7, 8), _drivers[2].Node.Position - _start);
        yield return Photograph("slope");
        Drive(0, 0);
        yield return Wait.Seconds(2);
        var last = _drivers[^1].Vehicle;
        last.StartBurnVehicle();
        last.ActivateMyShield();
        yield return Wait.Seconds(0.4);
        Look(last.Node.Position - _start + new Vector3(-8, 5, 12), last.Node.Position - _start + Vector3.UnitY);
        yield return Photograph("shield and fire");
        yield return Wait.Seconds(1);
        last.SetTurretLocalRotation(Turns.FromAngles(new(0, 70, 0)));
        battle.HitTankByHP(last.Node, 100000, _drivers[0].Node);
        yield return Wait.Seconds(2);
        yield return Photograph("wreck");
    }

    private static float Height(float x, float z) => _start.Y + MathF.Tan(16 * MathF.PI / 180) * Math.Clamp(z - 160, 0, 40) + 0.15f * MathF.Sin(x / 5) * Math.Clamp((z - 100) / 20, 0, 1);

    private void Look(Vector3 from, Vector3 to) => _camera.Place(_start + from, Turns.Looking(to - from, Vector3.UnitY));

    private void Drive(float accel, float steer)
    {
        foreach (var driver in _drivers) (driver.Accel, driver.Steer) = (accel, steer);
    }
}
