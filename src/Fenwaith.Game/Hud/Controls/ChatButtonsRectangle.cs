namespace Fenwaith.Game;

/// <summary>Tells the pad of taps where the ready messages lie: a second tap on one that has just gone is no shot.</summary>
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
