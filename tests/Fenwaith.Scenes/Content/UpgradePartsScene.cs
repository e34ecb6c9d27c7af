using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows all upgrade parts except cannons, stage by stage, on turntables in the light of the hangar.</summary>
public sealed class UpgradePartsScene : VisualScene
{
    private const float Spacing = 3.6f, RowHeight = 3.3f;
    private const float Front = 140, Back = -15;

    /// <summary>Some vehicles of each nation and two elite ones, which together cover every kind of drive.</summary>
    private static readonly Tank[] _vehicles =
    [
        Tanks.Mosquito, Tanks.Hornet, Tanks.Firefly, Tanks.Hunter, Tanks.Seth, Tanks.Lucipher, Tanks.Bertha, Tanks.Edna, Tanks.Marlin,
        Tanks.RapierELITE, Tanks.RavenELITE,
    ];

    private readonly Node _shown = new("Shown");
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 32 } };

    public override Node Build()
    {
        Atmosphere.Current = Hangar.Air;
        return new("Showroom") { _camera, _shown };
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var kind in new[] { TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range })
            foreach (var tank in _vehicles)
            {
                var parts = from turn in new[] { Front, Back }
                            from stage in Enumerable.Range(1, UpgradableItem.Stages)
                            select (kind, tank, stage, turn);
                Show([.. parts], columns: UpgradableItem.Stages);
                yield return Photograph($"{kind}-{tank.Name}");
            }
        foreach (var part in Tanks.ForPlayers.Chunk(15))
        {
            Show([.. part.Select(static tank => (TankUpgradeEnum.Missiles, tank, UpgradableItem.Stages, Front))],
                columns: 5);
            yield return Photograph($"launchers-{part[0].Name}");
        }
    }

    /// <summary>Places the parts in rows, each row higher than the one in front of it.</summary>
    private void Show((TankUpgradeEnum Kind, Tank Tank, int Stage, float Turn)[] parts, int columns)
    {
        var rows = (parts.Length + columns - 1) / columns;
        while (_shown.ChildCount > 0) _shown.Child(0).Destroy();
        for (var i = 0; i < parts.Length; i++)
        {
            var (kind, tank, stage, turn) = parts[i];
            var part = Make($"UPGRADES/{kind}/{tank.GetTankID()}/{stage}");
            part.LocalPosition = new(0, 0.2f, 0);
            part.LocalAngles = new(0, turn, 0);
            var row = rows - 1 - i / columns;
            var x = (i % columns - (columns - 1) / 2f) * Spacing;
            _shown.Add(new Node("Stand", at: new(x, row * RowHeight, row)) { Turntable(), part });
        }
        var middle = new Vector3(0, (rows - 1) / 2f * RowHeight + 0.9f, 0);
        _camera.LocalPosition = middle + new Vector3(0, 3, -4.2f * columns * (rows > 2 ? 0.9f : 0.8f));
        _camera.LocalRotation = Rotations.LookAlong(Vector3.Normalize(middle - _camera.LocalPosition), Vector3.UnitY);
    }

    private static Node Turntable()
    {
        var table = new MeshBuilder().Use(0x3A4560);
        table.Lathe(default, Vector3.UnitY, 32, new Vector2(0, 1.7f), new(0.16f, 1.7f), new(0.2f, 1.62f));
        return new("Turntable") { table.Shown() };
    }
}
