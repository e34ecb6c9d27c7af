namespace Fenwaith.Game;

/// <summary>A control that goes with the finger on it, as far as there is room for it.</summary>
public sealed class DragInGameControl : Component
{
    /// <summary>Where it may stand. Seen while it moves.</summary>
    public required Node Indicator { get; init; }

    public Action? Moved { get; init; }

    /// <summary>From the finger to the middle of the control.</summary>
    private Vector2 _grip;

    public override void Frame()
    {
        foreach (var touch in Controls.Touches)
        {
            if (touch.On?.Node != Node) continue;
            if (touch.Phase == TouchPhase.Began) _grip = new Vector2(Node.Position.X, Node.Position.Y) - touch.Position;
            if (touch.Phase == TouchPhase.Moved) Moved?.Invoke();
            Indicator.IsOn = touch.Phase != TouchPhase.Ended;
            var area = Indicator.Area;
            var half = Node.Area.Size / 2;
            ControlLayout.Move(Node, Vector2.Clamp(touch.Position + _grip, area.Corner(0) + half, area.Corner(2) - half));
        }
    }
}
