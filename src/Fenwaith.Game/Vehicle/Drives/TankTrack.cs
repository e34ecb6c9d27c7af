namespace Fenwaith.Game;

/// <summary>The track on one side of a tank, with its wheels.</summary>
/// <param name="links">Copies of the track's links, one for each step of the animation. Empty for a track with a texture.</param>
public sealed class TankTrack(WheelDataExt[] roadWheels, WheelData[] returnRollers, TrackTexture texture, IReadOnlyList<Node> links)
{
    /// <summary>Scale that hides a copy of the links. Only one copy is shown at a time.</summary>
    public static readonly Vector3 HiddenLinkScale = new(0.01f);

    private const int LinksPerTexture = 2; // number of track links that one length of the track's texture shows

    public WheelDataExt[] RoadWheels => roadWheels;

    public bool IsGrounded()
    {
        foreach (var wheel in roadWheels)
            if (wheel.IsGrounded) return true;
        return false;
    }

    /// <summary>Average revolutions per minute of the wheels on the ground, or of all wheels if none touches it.</summary>
    public float GetAverageRpm()
    {
        var (rpmSum, groundedRpmSum, groundedCount) = (0f, 0f, 0);
        foreach (var wheel in roadWheels)
        {
            rpmSum += wheel.Physics.Rpm;
            if (!wheel.IsGrounded) continue;
            groundedRpmSum += wheel.Physics.Rpm;
            groundedCount++;
        }
        return groundedCount > 0 ? groundedRpmSum / groundedCount : rpmSum / Math.Max(roadWheels.Length, 1);
    }

    /// <inheritdoc cref="WheelDataExt.PlaceOnGround"/>
    public void PlaceOnGround(Vector3 up)
    {
        foreach (var wheel in roadWheels) wheel.PlaceOnGround(up);
    }

    public void SpinWheels(float degrees)
    {
        foreach (var wheel in roadWheels) wheel.Spin(degrees);
        foreach (var roller in returnRollers) roller.Spin(degrees);
    }

    /// <summary>Shows how the track runs around its wheels.</summary>
    public void Run(float textureLengths)
    {
        texture.Run(textureLengths);
        ShowLinks(texture.Offset * LinksPerTexture);
    }

    /// <summary>Shows the copy of the links that fits the position of the track.</summary>
    /// <param name="position">How far the track has moved, in links. All links look the same, so only the fraction counts.</param>
    private void ShowLinks(float position)
    {
        var visibleIndex = (int)((position - MathF.Floor(position)) * links.Count);
        for (var i = 0; i < links.Count; i++)
        {
            var scale = i == visibleIndex ? Vector3.One : HiddenLinkScale;
            if (links[i].LocalScale != scale) links[i].LocalScale = scale;
        }
    }
}
