using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>What the player improves beside the cannon, stage by stage, on turntables in the hangar's light.</summary>
public sealed class UpgradePartsScene : VisualScene
{
    private const float Apart = 3.7f;

    /// <summary>Three vehicles of each nation, and three elite ones.</summary>
    private static readonly Tank[][] _groups =
    [
        [Tanks.Mosquito, Tanks.Hornet, Tanks.Firefly], [Tanks.Hunter, Tanks.Seth, Tanks.Lucipher], [Tanks.Bertha, Tanks.Edna, Tanks.Marlin],
        [Tanks.RapierELITE, Tanks.RavenELITE, Tanks.GremlinELITE],
    ];

    private readonly Node _shown = new("Shown");

    public override Node Build()
    {
        Atmosphere.Now = Hangar.Air;
        var eye = new Vector3(0, 6.5f, -19);
        var camera = new Node("Camera", at: eye) { new Camera { IsMain = true, FieldOfView = 27 } };
        camera.LocalRotation = Turns.Looking(Vector3.Normalize(new Vector3(0, 3.1f, 0) - eye), Vector3.UnitY);
        return new("Showroom") { camera, _shown };
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var kind in new[] { TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range })
            foreach (var group in _groups)
            {
                Show([.. group.SelectMany(tank => Enumerable.Range(1, UpgradeSubject.Stages).Select(stage => (kind, tank, stage)))], columns: UpgradeSubject.Stages);
                yield return Photograph($"{kind}-{group[0].Name}");
            }
        foreach (var part in Tanks.All.Where(static tank => tank != Tanks.Test_Tank).Chunk(15))
        {
            Show([.. part.Select(static tank => (TankUpgradeEnum.Missiles, tank, 4))], columns: 5);
            yield return Photograph($"launchers-{part[0].Name}");
        }
    }

    private void Show((TankUpgradeEnum Kind, Tank Tank, int Stage)[] parts, int columns)
    {
        while (_shown.ChildCount > 0) _shown.Child(0).Destroy();
        for (var i = 0; i < parts.Length; i++)
        {
            var (kind, tank, stage) = parts[i];
            var part = Make($"UPGRADES/{kind}/{tank.GetTankID()}/{stage}");
            var row = (parts.Length - 1) / columns - i / columns; // each row stands higher than the one before it
            part.LocalAngles = new(0, 145, 0);
            part.LocalPosition = new(0, 0.2f, 0);
            _shown.Add(new Node("Stand", at: new((i % columns - (columns - 1) / 2f) * Apart, row * 2.6f, row * Apart)) { Turntable(), part });
        }
    }

    private static Node Turntable()
    {
        var table = new MeshBuilder().Use(0x3A4560);
        table.Turned(default, Vector3.UnitY, 32, new Vector2(0, 1.8f), new(0.16f, 1.8f), new(0.2f, 1.72f));
        return new("Turntable") { new Model { Mesh = table.ToMesh(), Materials = { new Material(MaterialKind.Solid, Color.White) } } };
    }
}
