namespace Fenwaith.Content;

/// <summary>Places everything on the mining map: camps and edge poles, and also the machines, heaps and rocks.</summary>
internal sealed class MiningScenery(Scenery scenery)
{
    private static readonly Prop _edgePole =
        new("marker", static mesh => RoadMarks.AddEdgePole(mesh, MiningColors.Accent)) { DrawDistance = Scenery.MediumDistance };
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, PropColors.Steel, MiningColors.Building, MiningColors.Machine).AddParts());
    private static readonly Prop _fuelTank =
        new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, MiningColors.Building, MiningColors.Machine));
    private static readonly Prop _redContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, MiningColors.Accent));
    private static readonly Prop _blueContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, 0x3D7F9A));
    private static readonly Prop _wreck = new("wreck", static mesh => new Wreck(mesh, rustColor: 0x8E5A50).AddParts());

    public void PlaceProps()
    {
        var machines = new MiningMachines(scenery);
        var rocks = new MiningRocks(scenery);
        machines.PlaceProps();
        PlaceCamps();
        machines.PlaceSpreaders();
        // the position is relative to each starting point
        scenery.PlaceAtStarts([new(_wreck, 25, 36, Heading: -0.8f)]);
        rocks.PlaceCover();
        PlaceEdgePoles();
        rocks.ScatterStones();
        AddRuts();
    }

    private void PlaceCamps()
    {
        scenery.PlaceInBothHalves(
        [
            new(_tower, 233, 110, Heading: 0.3f),
            PropPlacement.AtAnyHeading(_fuelTank, new(136, 112)),
            PropPlacement.AtAnyHeading(_fuelTank, new(131, 114.5f)),
            new(_blueContainer, 219.4f, 104.8f, Heading: 1.4f), // this container leaves room for the largest tank beside it
            new(_redContainer, 284.6f, 108.5f, Heading: 1.2f),
            new(_blueContainer, 396, 118, Heading: 0.4f),
            new(_redContainer, 392, 124, Heading: 0.7f),
            new(_blueContainer, 112, 124, Heading: 2),
            new(_redContainer, 290, 214, Heading: 0.5f),
            new(_blueContainer, 290, 232, Heading: 1.1f),
        ]);
    }

    private void PlaceEdgePoles()
    {
        const int poleCount = 64;
        for (var i = 0; i < poleCount; i++)
        {
            var position = FindPitEdge(angle: i * MathF.Tau / poleCount);
            if (!MiningLand.Roads.IsOnRoad(position.X, position.Z)) scenery.Place([new(_edgePole, position.X, position.Z)]);
        }
    }

    /// <summary>Walks away from the centre of the pit, and returns the first position on the shelf around it.</summary>
    private static Vector2 FindPitEdge(float angle)
    {
        const float minDistance = 120; // metres from the centre; everything closer is on the floor of the pit
        var direction = new Vector2(MathF.Sin(angle), MathF.Cos(angle));
        for (var distance = minDistance; ; distance++)
        {
            var position = MiningLand.PitCentre + direction * distance;
            if (MiningLand.GetShelfMask(position.X, position.Z) >= 1) return position;
        }
    }

    private void AddRuts()
    {
        scenery.Ruts.Add(spacing: 3.8f, width: 0.66f,
            [new(112, 62), new(158, 84), new(208, 93), new(248, 90), new(257, 112), new(260, 136), new(246, 172)]);
        scenery.Ruts.Add(spacing: 3.8f, width: 0.66f,
            [new(404, 62), new(354, 83), new(308, 93), new(266, 90), new(257, 112), new(257, 138), new(242, 176)]);
    }
}
