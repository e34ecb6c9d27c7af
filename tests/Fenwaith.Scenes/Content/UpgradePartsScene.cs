using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows all upgrade parts except cannons, stage by stage, on turntables in the light of the hangar.</summary>
public sealed class UpgradePartsScene : VisualScene
{
    private const float Spacing = 3.6f, RowHeight = 3.3f;
    private const float FrontHeading = 140, BackHeading = -15;

    /// <summary>Some vehicles of each nation and two elite ones. Together they cover all types of propulsion.</summary>
    private static readonly Tank[] _vehicles =
    [
        Tanks.Mosquito, Tanks.Hornet, Tanks.Firefly, Tanks.Hunter, Tanks.Seth, Tanks.Lucipher, Tanks.Bertha, Tanks.Edna, Tanks.Marlin,
        Tanks.RapierELITE, Tanks.RavenELITE,
    ];

    private readonly Node _turntables = new("Shown");
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 32 } };

    public override Node Build()
    {
        Atmosphere.Current = Hangar.HangarAtmosphere;
        return new("Showroom") { _camera, _turntables };
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var kind in new[] { TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range })
            foreach (var tank in _vehicles)
            {
                var parts = from heading in new[] { FrontHeading, BackHeading }
                            from stage in Enumerable.Range(1, UpgradableItem.StageCount)
                            select (kind, tank, stage, heading);
                ShowParts([.. parts], columns: UpgradableItem.StageCount);
                yield return TakeScreenshot($"{kind}-{tank.Name}");
            }
        foreach (var tankGroup in Tanks.PlayableTanks.Chunk(15))
        {
            ShowParts([.. tankGroup.Select(static tank => (TankUpgradeEnum.Missiles, tank, UpgradableItem.StageCount, FrontHeading))],
                columns: 5);
            yield return TakeScreenshot($"launchers-{tankGroup[0].Name}");
        }
    }

    /// <summary>Places the parts in rows, each row higher than the one in front of it.</summary>
    private void ShowParts((TankUpgradeEnum Kind, Tank Tank, int Stage, float Heading)[] parts, int columns)
    {
        var rows = (parts.Length + columns - 1) / columns;
        while (_turntables.ChildCount > 0) _turntables.Child(0).Destroy();
        for (var i = 0; i < parts.Length; i++)
        {
            var (kind, tank, stage, heading) = parts[i];
            var part = CreateFromTemplate($"UPGRADES/{kind}/{tank.GetTankID()}/{stage}");
            part.LocalPosition = new(0, 0.2f, 0);
            part.LocalAngles = new(0, heading, 0);
            var row = rows - 1 - i / columns;
            var x = (i % columns - (columns - 1) / 2f) * Spacing;
            _turntables.Add(new Node("Stand", position: new(x, row * RowHeight, row)) { CreateTurntable(), part });
        }
        var centre = new Vector3(0, (rows - 1) / 2f * RowHeight + 0.9f, 0);
        _camera.LocalPosition = centre + new Vector3(0, 3, -4.2f * columns * (rows > 2 ? 0.9f : 0.8f));
        _camera.LocalRotation = Rotations.LookAlong(Vector3.Normalize(centre - _camera.LocalPosition), Vector3.UnitY);
    }

    private static Node CreateTurntable()
    {
        var mesh = new MeshBuilder().UsePaint(0x3A4560);
        mesh.AddLathe(default, Vector3.UnitY, 32, new Ring(0, 1.7f), new(0.16f, 1.7f), new(0.2f, 1.62f));
        return new("Turntable") { mesh.ToModel() };
    }
}
