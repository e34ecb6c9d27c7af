namespace Fenwaith.Game;

/// <summary>The track on one side of a tank, with its wheels.</summary>
/// <param name="roadWheels">The wheels on the ground.</param>
/// <param name="upperWheels">The return rollers, which support the track from above.</param>
/// <param name="links">
/// Copies of the track's links, one for each step of the animation. Empty if the track has a texture instead.
/// </param>
public sealed class TankTrack(WheelDataExt[] roadWheels, WheelData[] upperWheels, TrackTexture texture, IReadOnlyList<Node> links)
{
    /// <summary>Scale that hides a copy of the links. Only one copy is shown at a time.</summary>
    public static readonly Vector3 HiddenLinkScale = new(0.01f);

    /// <summary>Number of track links that one length of the track's texture shows.</summary>
    private const int LinksPerTexture = 2;

    public WheelDataExt[] RoadWheels => roadWheels;

    /// <summary>Creates a track without any parts, for a drive that hasn't been created completely.</summary>
    public static TankTrack CreateEmpty() => new([], [], new(track: null), []);

    public bool IsGrounded()
    {
        foreach (var wheel in roadWheels)
            if (wheel.col.IsOnGround(out _)) return true;
        return false;
    }

    /// <summary>Average revolutions per minute of the wheels on the ground, or of all wheels if none touches it.</summary>
    public float GetAverageRpm()
    {
        var (rpmSum, groundedRpmSum, groundedCount) = (0f, 0f, 0);
        foreach (var wheel in roadWheels)
        {
            rpmSum += wheel.col.Rpm;
            if (!wheel.col.IsOnGround(out _)) continue;
            groundedRpmSum += wheel.col.Rpm;
            groundedCount++;
        }
        return groundedCount > 0 ? groundedRpmSum / groundedCount : rpmSum / Math.Max(roadWheels.Length, 1);
    }

    /// <inheritdoc cref="WheelDataExt.PlaceOnGround"/>
    public void PlaceOnGround(Vector3 up, float wheelHeight, float boneHeight, float hangDistance)
    {
        foreach (var wheel in roadWheels) wheel.PlaceOnGround(up, wheelHeight, boneHeight, hangDistance);
    }

    public void SpinRoadWheels(float degrees)
    {
        foreach (var wheel in roadWheels) wheel.Spin(degrees);
    }

    public void SpinUpperWheels(float degrees)
    {
        foreach (var wheel in upperWheels) wheel.Spin(degrees);
    }

    /// <param name="textureLengths">How far the track moves, in lengths of its texture.</param>
    public void Move(float textureLengths)
    {
        texture.Run(textureLengths);
        var linkOffset = texture.Offset * LinksPerTexture;
        var visibleIndex = (int)((linkOffset - MathF.Floor(linkOffset)) * links.Count);
        for (var i = 0; i < links.Count; i++)
        {
            var scale = i == visibleIndex ? Vector3.One : HiddenLinkScale;
            if (links[i].LocalScale != scale) links[i].LocalScale = scale;
        }
    }
}
