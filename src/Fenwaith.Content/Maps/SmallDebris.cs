namespace Fenwaith.Content;

/// <summary>Places small stones and grass along the walls of large props.</summary>
internal sealed class SmallDebris(Scenery scenery, DebrisSettings settings, DriftBuilder drifts)
{
    /// <summary>Number of stones and tufts so far. Their variant, size, position and heading are derived from it.</summary>
    private int _itemCount;

    /// <param name="contacts">Points around a prop, with null where nothing can lie.</param>
    public void Place(GroundContact?[] contacts)
    {
        foreach (var contact in contacts)
        {
            if (contact is not { IsHidden: false } visibleContact) continue;
            PlaceStones(visibleContact);
            PlaceGrass(visibleContact);
        }
    }

    /// <summary>Whether pieces have broken off the wall here. This is rare, but more likely in corners.</summary>
    public static bool HasBrokenWall(GroundContact contact)
    {
        const float minNoise = 0.45f, cornerBonus = 0.12f;
        var noise = MapNoise.GetPatches(contact.Position.X, contact.Position.Z, width: 12, seed: 132);
        return noise + (contact.IsInCorner ? cornerBonus : 0) > minNoise;
    }

    /// <summary>Places small stones where pieces have broken off.</summary>
    private void PlaceStones(GroundContact contact)
    {
        if (!HasBrokenWall(contact) || settings.FindStoneColors(contact.PropName) is not { } colors) return;
        var stoneCount = contact.IsOnLargeProp ? 2 : 1;
        for (var i = 0; i < stoneCount; i++)
        {
            _itemCount++;
            var variant = _itemCount % 3;
            var stone = Prop.CreateSmall(
                $"rubble{variant} {colors.NamePrefix}", mesh => Rocks.AddBrokenBlock(mesh, variant, colors.Stone, colors.Top));
            var size = 0.2f + 0.17f * Noise.GetValue(_itemCount, 1, 133);
            var distance = 0.3f + 2.6f * Noise.GetValue(_itemCount, 2, 133);
            var position = contact.GetPointInFront(distance, sideOffset: 4 * Noise.GetValue(_itemCount, 3, 133) - 2);
            scenery.Place([new(stone, position.X, position.Z, Heading: _itemCount, Scale: size)]);
        }
    }

    /// <summary>Places grass along the wall, where no vehicles drive, and low leaves where there is no sand to bury them.</summary>
    private void PlaceGrass(GroundContact contact)
    {
        const int maxTufts = 4;
        const float raisedFraction = 0.7f; // of the drift's height; the rest of the tuft is buried
        if (settings.GrassColors.IsEmpty || settings.FindStainColor(contact.PropName) != null) return;
        var driftSize = drifts.GetSize(contact);
        var hasDrift = driftSize >= DriftBuilder.MinSize;
        var density = MapNoise.GetPatches(contact.Position.X, contact.Position.Z, width: 9, seed: 134)
            + 0.2f * Vector2.Dot(contact.OutwardDirection, settings.WindDirection);
        for (var i = 0; i < maxTufts && density > 0.7f - settings.GrassAmount + 0.15f * i; i++)
        {
            _itemCount++;
            var isLow = i % 2 == 1 && !hasDrift;
            var sideOffset = 3.6f * Noise.GetValue(_itemCount, 1, 135) - 1.8f;
            var position = contact.GetPointInFront(distance: isLow ? 0.6f : 0.1f, sideOffset);
            var size = 0.8f + 0.4f * Noise.GetValue(_itemCount, 2, 135);
            var tuft = CreateTuft(_itemCount % settings.GrassColors.Length, isLow);
            var sinkDepth = hasDrift ? -raisedFraction * drifts.GetHeight(driftSize) : 0;
            scenery.Place([new(tuft, position.X, position.Z, Heading: _itemCount, Scale: size) { SinkDepth = sinkDepth }]);
        }
    }

    private Prop CreateTuft(int variant, bool isLow)
    {
        var (name, height, spread) = isLow ? ("low grass", 0.3f, 0.8f) : ("wall grass", 0.5f + 0.5f * settings.GrassAmount, 0.4f);
        var color = settings.GrassColors[variant];
        return Prop.CreateSmall(name + variant, mesh => SmallPlants.AddTuft(mesh, variant, color, leafCount: 4, height, spread));
    }
}
