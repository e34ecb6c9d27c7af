namespace Fenwaith.Content;

/// <summary>The machines of the mining map: the giant digger, the conveyor, the spreaders and the trucks.</summary>
internal sealed class MiningMachines(Scenery scenery)
{
    /// <summary>X coordinate of the conveyor's westernmost piece, where the rock arrives.</summary>
    public const float WesternmostBeltX = 118;

    /// <summary>X coordinate at which the rock falls off the conveyor into the crusher.</summary>
    public const float BeltEndX = 104.5f;

    /// <summary>Metres from a starting point to the spreader on its left. Offsets to the left are negative.</summary>
    public const float SpreaderRightOffset = -24;

    /// <summary>Metres from a starting point to the spreader beside it, measured towards the enemy.</summary>
    public const float SpreaderForwardOffset = 30;

    /// <summary>Heading of the spreaders in radians, relative to the enemy's direction. The banks of spoil have the same one.</summary>
    public const float SpreaderHeading = 1.22f;

    private const float EastHeading = MathF.PI / 2;

    private static readonly Prop _undercarriage =
        new("undercarriage", static mesh => new DiggerUndercarriage(mesh, MiningColors.Machine).AddParts()) { ShadeRange = 6 };
    private static readonly Prop _superstructure =
        new("superstructure", static mesh => new GiantDigger(mesh, MiningColors.Machine).AddSuperstructure())
        { ShadeRange = 6, BuildCollider = GiantDigger.AddSuperstructureCollider };
    private static readonly Prop _bucketWheel =
        new("wheel", static mesh => new GiantDigger(mesh, MiningColors.Machine).AddBucketWheel()) { ShadeRange = 4 };
    private static readonly Prop _belt = new("belt", static mesh => Conveyor.AddPiece(mesh, MiningColors.Machine))
    { ShadeRange = 4, BuildCollider = Conveyor.AddLegs };
    private static readonly Prop _hopper = new("hopper", static mesh => Conveyor.AddHopper(mesh, MiningColors.Machine)) { ShadeRange = 4 };
    private static readonly Prop _crusher =
        new("crusher", static mesh => new Crusher(mesh, MiningColors.Machine).AddParts()) { ShadeRange = 6 };
    private static readonly Prop _spreader = new("spreader", static mesh => new Spreader(mesh, MiningColors.Machine).AddParts())
    { ShadeRange = 4, BuildCollider = Spreader.AddCollider };
    private static readonly Prop _freshSpoil =
        new("fresh spoil", static mesh => Spreader.AddFreshSpoil(mesh, MiningColors.Ore)) { DrawDistance = Scenery.MediumDistance };
    private static readonly Prop _truck =
        new("truck", static mesh => new HaulTruck(mesh, MiningColors.Machine).AddParts()) { ShadeRange = 4 };
    private static readonly Prop _barrier = new("barrier", static mesh => RoadMarks.AddBarrier(mesh, MiningColors.Machine));

    /// <summary>Places all machines except the spreaders.</summary>
    public void PlaceProps()
    {
        PlaceDigger();
        PlaceConveyor();
        PlaceGangways();
        PlaceTrucks();
    }

    private void PlaceDigger()
    {
        foreach (var part in new[] { _undercarriage, _superstructure, _bucketWheel })
            scenery.Place([new(part, 318, MapDesign.Centre.Z, EastHeading)]);
    }

    private void PlaceConveyor()
    {
        const int pieceCount = 6;
        var z = MapDesign.Centre.Z;
        for (var i = 0; i < pieceCount; i++) scenery.Place([new(_belt, WesternmostBeltX + i * Conveyor.PieceLength, z, EastHeading)]);
        // the ground rises towards the crusher, but the hopper is as high as the piece before it
        var sinkDepth = scenery.Ground.GetHeight(BeltEndX, z) - scenery.Ground.GetHeight(WesternmostBeltX, z);
        scenery.Place([new(_hopper, BeltEndX, z, EastHeading) { SinkDepth = sinkDepth }, new(_crusher, 95, z, EastHeading)]);
    }

    private void PlaceGangways()
    {
        const float x = 432, z = 184, length = 40;
        // Only this length of the gangway is solid. Otherwise, vehicles that slide down the walls would get stuck under its ends.
        const float solidLength = 24;
        const float barrierDistance = length / 2 + 1;
        var gangway = new Prop("gangway", static mesh => Gangway.AddTo(mesh, PropColors.Steel, MiningColors.Machine, length))
        { ShadeRange = 4, BuildCollider = static mesh => Gangway.AddCollider(mesh, solidLength) };
        scenery.PlaceInBothHalves(
        [
            new(gangway, x, z, EastHeading),
            new(_barrier, x - barrierDistance, z, EastHeading),
            new(_barrier, x + barrierDistance, z, EastHeading),
        ]);
    }

    private void PlaceTrucks() => scenery.PlaceInBothHalves(
    [
        new(_truck, 160, 207, Heading: 0.9f, Scale: 1.1f),
        new(_truck, 293.6f, 111.3f, Heading: 1.3f, Scale: 1.1f),
        new(_truck, 78, 176, Heading: 0.1f, Scale: 1.1f),
        new(_truck, 434.5f, 190, Heading: 3.3f, Scale: 1.1f),
    ]);

    /// <summary>Places a spreader beside each starting point, with the spoil that it has just dropped.</summary>
    public void PlaceSpreaders() => scenery.PlaceAtStarts(
    [
        new(_spreader, SpreaderRightOffset, SpreaderForwardOffset, SpreaderHeading),
        new(_freshSpoil, SpreaderRightOffset, SpreaderForwardOffset, SpreaderHeading),
    ]);
}
