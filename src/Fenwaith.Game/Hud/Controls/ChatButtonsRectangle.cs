namespace Fenwaith.Game;

/// <summary>The corners of the list of quick chat messages on touch screens, in pixels.</summary>
public sealed class ChatButtonsRectangle : Component
{
    public Vector2 topLeftCorner => Node.Area.Corner(1);
    public Vector2 bottomRightCorner => Node.Area.Corner(3);
}
