namespace Fenwaith.Game;

/// <summary>Tells the touch area where the quick messages are: a second tap on one that has just disappeared mustn't fire.</summary>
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
