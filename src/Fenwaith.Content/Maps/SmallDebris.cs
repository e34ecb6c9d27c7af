namespace Fenwaith.Content;

/// <summary>Places small stones and grass along the walls of large props.</summary>
internal sealed class SmallDebris(Scenery scenery, DebrisSettings settings, DriftBuilder drifts)
{
    private const int StoneSeed = 133, GrassSeed = 135;

    private int _itemIndex; // of the current stone or tuft; its variant, size, position and heading follow from this

    /// <param name="contacts">Points around a prop, with null where nothing can lie.</param>
    public void Place(GroundContact?[] contacts)
    {
        foreach (var contact in contacts)
        {
            if (contact is not { } point || point.IsHidden) continue;
            PlaceStones(point);
            PlaceGrass(point);
        }
    }

    private void PlaceStones(GroundContact contact)
    {
        if (settings.FindBrokenStoneColors(contact) is not { } colors) return;
        var stoneCount = contact.IsOnLargeProp ? 2 : 1;
        for (var i = 0; i < stoneCount; i++)
        {
            _itemIndex++;
            var variant = _itemIndex % 3;
            var stone = Prop.CreateSmall(
                $"rubble{variant} {colors.NamePrefix}", mesh => Rocks.AddBrokenBlock(mesh, variant, colors.Stone, colors.Top));
            var size = GetRandom(StoneSeed, channel: 1, min: 0.2f, range: 0.17f);
            var distance = GetRandom(StoneSeed, channel: 2, min: 0.3f, range: 2.6f);
            var sideOffset = GetRandom(StoneSeed, channel: 3, min: -2, range: 4);
            var position = contact.GetPointInFront(distance, sideOffset);
            scenery.Place([new(stone, position.X, position.Z, Heading: _itemIndex, Scale: size)]);
        }
    }

    /// <summary>Returns a random value between a minimum and that minimum plus the range.</summary>
    /// <param name="channel">A different number for each value that an item needs.</param>
    private float GetRandom(int seed, int channel, float min, float range) =>
        min + range * Noise.GetValue(_itemIndex, channel, seed);

    /// <summary>Places grass along the wall, and low leaves where there is no sand to bury them.</summary>
    private void PlaceGrass(GroundContact contact)
    {
        const float buriedFraction = 0.3f; // of the drift's height, by which the tufts are sunk into it
        var isStained = settings.FindStainColor(contact.PropName) != null; // by soot or oil, in which nothing grows
        if (settings.GrassColors.IsEmpty || isStained) return;
        var driftSize = drifts.GetSize(contact);
        var hasDrift = driftSize > 0;
        var tuftCount = GetTuftCount(contact);
        for (var i = 0; i < tuftCount; i++)
        {
            _itemIndex++;
            var isLow = i % 2 == 1 && !hasDrift;
            var sideOffset = GetRandom(GrassSeed, channel: 1, min: -1.8f, range: 3.6f);
            var position = contact.GetPointInFront(distance: isLow ? 0.6f : 0.1f, sideOffset);
            var size = GetRandom(GrassSeed, channel: 2, min: 0.8f, range: 0.4f);
            var tuft = CreateTuft(_itemIndex % settings.GrassColors.Length, isLow);
            var elevation = hasDrift ? (1 - buriedFraction) * drifts.GetHeight(driftSize) : 0;
            scenery.Place([new(tuft, position.X, position.Z, Heading: _itemIndex, Scale: size) { Elevation = elevation }]);
        }
    }

    private int GetTuftCount(GroundContact contact)
    {
        const int maxCount = 4;
        // more grass grows on the sheltered side of a prop
        var density = MapNoise.GetPatches(contact.Position.X, contact.Position.Z, width: 9, seed: 134)
            + 0.2f * Vector2.Dot(contact.OutwardDirection, settings.WindDirection);
        var count = 0;
        while (count < maxCount && density > GetMinDensity(count)) count++;
        return count;

        float GetMinDensity(int tuftCount) => 0.7f - settings.GrassAmount + 0.15f * tuftCount; // to add one more tuft
    }

    private Prop CreateTuft(int variant, bool isLow)
    {
        var (name, height, spread) = isLow ? ("low grass", 0.3f, 0.8f) : ("wall grass", 0.5f + 0.5f * settings.GrassAmount, 0.4f);
        var color = settings.GrassColors[variant];
        return Prop.CreateSmall(name + variant, mesh => SmallPlants.AddTuft(mesh, variant, color, leafCount: 4, height, spread));
    }
}
