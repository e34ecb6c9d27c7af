namespace Fenwaith.Game;

/// <summary>
/// Passes the area of the quick messages to the touch area, so that a second tap on a message that has just disappeared doesn't fire.
/// </summary>
public sealed class ChatButtonsRectangle : Component
{
    /// <summary>In pixels.</summary>
    public Vector2 topLeftCorner => Node.Area.Corner(1);
    public Vector2 bottomRightCorner => Node.Area.Corner(3);

    public override void Frame()
    {
        if (GameGuiManager.Instance?.Shooting?.joy is not { } pad) return;
        pad.notTapLeftTopConer = topLeftCorner;
        pad.notTapRightBottomConer = bottomRightCorner;
    }
}
