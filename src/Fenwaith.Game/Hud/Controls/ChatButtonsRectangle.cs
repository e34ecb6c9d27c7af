namespace Fenwaith.Game;

/// <summary>
/// Tells the touch area for aiming where the quick chat messages are. Otherwise a second tap on a message that has just disappeared would
/// fire the gun.
/// </summary>
public sealed class ChatButtonsRectangle : Component
{
    /// <summary>The top left corner of the quick chat messages, in pixels.</summary>
    public Vector2 topLeftCorner => Node.Area.Corner(1);

    /// <summary>The bottom right corner of the quick chat messages, in pixels.</summary>
    public Vector2 bottomRightCorner => Node.Area.Corner(3);

    public override void OnFrame()
    {
        if (GameGuiManager.Instance?.Shooting?.joy is not { } touchArea) return;
        touchArea.notTapLeftTopConer = topLeftCorner;
        touchArea.notTapRightBottomConer = bottomRightCorner;
    }
}
