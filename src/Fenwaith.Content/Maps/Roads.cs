namespace Fenwaith.Content;

/// <summary>All roads of a map. They are defined for one half and repeated in the other.</summary>
public sealed class Roads(MapSymmetry halves, params Road[] roads)
{
    /// <summary>Whether the roads wind a little, as worn paths do.</summary>
    private readonly bool _isWinding = !roads.All(static road => road.LevelsGround);

    /// <summary>Returns the height of the land once it has been levelled for the roads.</summary>
    public float Level(float land, float x, float z)
    {
        var place = On(x, z);
        foreach (var road in roads) land = road.Level(land, place);
        return land;
    }

    /// <summary>Returns how worn the ground is: 1 on a road, 0 beside it.</summary>
    public float GetWear(float x, float z)
    {
        var (place, worn) = (On(x, z), 0f);
        foreach (var road in roads)
            worn = MathF.Max(worn, Noise.SmoothStep(road.HalfWidth, road.HalfWidth * 0.55f, road.Nearest(place).Away));
        return worn;
    }

    /// <param name="beside">Metres beside the road that still count as part of it.</param>
    public bool IsOn(float x, float z, float beside = 0)
    {
        var place = On(x, z);
        foreach (var road in roads)
            if (road.Nearest(place).Away < road.HalfWidth + beside) return true;
        return false;
    }

    private Vector2 On(float x, float z)
    {
        const float metres = 4, bend = 26;
        var place = halves.ToNearHalf(x, z);
        if (!_isWinding) return place;
        var at = place / bend;
        return place + metres * new Vector2(Noise.Smooth(at.X, at.Y, 3),
            Noise.Smooth(at.X, at.Y, 4));
    }
}
