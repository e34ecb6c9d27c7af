namespace Fenwaith.Game;

public enum FootPrintEnum { ThreeFingers, FourFingers, ZeroFingers }

/// <summary>Draws the footprints of all walking robots.</summary>
public sealed class FootPrintManager : Component, IRegistered
{
    /// <summary>Null in a scene without footprints.</summary>
    public static FootPrintManager? Instance => Registry<FootPrintManager>.Newest;

    /// <summary>One for each <see cref="FootPrintEnum"/>, in the same order.</summary>
    public required ImmutableArray<GroundMarks> FootTrails { get; init; }

    /// <param name="footprintSize">Width and length, in metres.</param>
    public void AddFootprint(Vector3 pos, Vector3 fwd, Vector3 rht, Vector2 footprintSize, FootPrintEnum type)
    {
        if (UserSettings.Instance.IsGameGraphicsLowQuality) return;
        var (ahead, aside) = (fwd * (footprintSize.Y / 2), rht * (footprintSize.X / 2));
        var front = (pos + ahead - aside, pos + ahead + aside);
        var back = (pos - ahead - aside, pos - ahead + aside);
        FootTrails[(int)type].AddMark(front, back);
    }
}
