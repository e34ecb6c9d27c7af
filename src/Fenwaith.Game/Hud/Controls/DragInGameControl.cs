namespace Fenwaith.Game;

/// <summary>Lets the player drag a touch control with a finger, within the limits of an area.</summary>
public sealed class DragInGameControl : Component
{
    private Vector2 _fingerOffset; // offset from the finger to the centre of the control

    /// <summary>The area in which the player can place the control. It's visible while they drag it.</summary>
    public required Node Indicator { get; init; }
    public Action? Moved { get; init; }

    public override void OnFrame()
    {
        foreach (var touch in Controls.Touches)
        {
            if (touch.StartWidget?.Node != Node) continue;
            if (touch.Phase == TouchPhase.Began) _fingerOffset = new Vector2(Node.Position.X, Node.Position.Y) - touch.Position;
            if (touch.Phase == TouchPhase.Moved) Moved?.Invoke();
            Indicator.IsOn = touch.Phase != TouchPhase.Ended;
            var area = Indicator.Area;
            var halfSize = Node.Area.Size / 2;
            var centre = Vector2.Clamp(touch.Position + _fingerOffset, area.BottomLeft + halfSize, area.TopRight - halfSize);
            ReferencePosition.FromPixels(centre).Place(Node);
        }
    }
}
