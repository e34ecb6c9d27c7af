namespace Fenwaith.Content;

/// <summary>All roads of a map. They are defined for one half and repeated in the other.</summary>
public sealed class RoadNetwork(MapSymmetry symmetry, params Road[] roads)
{
    /// <summary>Whether the roads wind a little, as worn paths do.</summary>
    private readonly bool _isWinding = !roads.All(static road => road.LevelsGround);

    public float GetLevelledHeight(float landHeight, float x, float z)
    {
        var position = ToRoadPosition(x, z);
        foreach (var road in roads) landHeight = road.GetLevelledHeight(landHeight, position);
        return landHeight;
    }

    /// <summary>Returns how worn the ground is: 1 on a road, 0 beside it.</summary>
    public float GetWear(float x, float z)
    {
        var (position, wear) = (ToRoadPosition(x, z), 0f);
        foreach (var road in roads)
            wear = MathF.Max(wear, Noise.FadeOut(road.FindNearestPoint(position).Distance, from: road.HalfWidth * 0.55f, to: road.HalfWidth));
        return wear;
    }

    /// <param name="margin">Metres beside the road that still count as part of it.</param>
    public bool IsOnRoad(float x, float z, float margin = 0)
    {
        var position = ToRoadPosition(x, z);
        foreach (var road in roads)
            if (road.FindNearestPoint(position).Distance < road.HalfWidth + margin) return true;
        return false;
    }

    private Vector2 ToRoadPosition(float x, float z)
    {
        const float maxShift = 4, noiseScale = 26;
        var position = symmetry.ToFirstHalf(x, z);
        if (!_isWinding) return position;
        var noisePosition = position / noiseScale;
        return position + maxShift * new Vector2(Noise.GradientNoise(noisePosition.X, noisePosition.Z, seed: 3),
            Noise.GradientNoise(noisePosition.X, noisePosition.Z, seed: 4));
    }
}
