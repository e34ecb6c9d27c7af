namespace Fenwaith.Game;

public enum FootPrintEnum { ThreeFingers, FourFingers, ZeroFingers }

/// <summary>Draws the footprints of all walking robots.</summary>
public sealed class FootPrintManager : Component, IRegistered
{
    /// <summary>The manager of the current scene, or null if the scene has no footprints.</summary>
    public static FootPrintManager? Instance => Registry<FootPrintManager>.Newest;

    /// <summary>The footprints on the ground for each foot shape, in the order of <see cref="FootPrintEnum"/>.</summary>
    public required ImmutableArray<GroundMarks> FootTrails { get; init; }

    /// <param name="footprintSize">Width and length of the footprint, in metres.</param>
    public void AddFootprint(Vector3 pos, Vector3 fwd, Vector3 rht, Vector2 footprintSize, FootPrintEnum type)
    {
        if (UserSettings.Instance.IsGameGraphicsLowQuality) return;
        var (ahead, aside) = (fwd * (footprintSize.Y / 2), rht * (footprintSize.X / 2));
        var front = (pos + ahead - aside, pos + ahead + aside);
        var back = (pos - ahead - aside, pos - ahead + aside);
        FootTrails[(int)type].AddMark(front, back);
    }
}
