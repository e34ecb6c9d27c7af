namespace Fenwaith.Game;

/// <summary>The touch joystick for driving. It has eight directions or, in analog mode, all directions and speeds.</summary>
public class DriveJoystick : Joy
{
    private const float DeadZone = 0.15f; // radius without effect, as a fraction of Diagonal

    private static readonly float _axisThreshold = MathF.Sin(MathF.PI / 8); // between a straight and a diagonal direction

    public required Node Knob { get; init; }

    /// <summary>Throttle from -1 to 1. Forward is positive.</summary>
    public float Throttle { get; private set; }

    /// <summary>Steering from -1 to 1. Right is positive.</summary>
    public float Steering { get; private set; }

    protected UserSettings Settings { get; } = UserSettings.Instance;
    private Vector2 Centre => new(Node.Position.X, Node.Position.Y);

    /// <summary>Diagonal of the square around the joystick, which is almost three times its radius.</summary>
    private float Diagonal => Node.Area.Size.Length();

    public override void Release()
    {
        base.Release();
        (Steering, Throttle) = (0, 0);
        MoveKnob(default);
    }

    public override void OnFrame()
    {
        if (GameWindow.IsAnyOpen) Release();
        else base.OnFrame();
    }

    /// <summary>Also accepts a thumb that has just missed the joystick, or that was there before the battle.</summary>
    protected override bool AcceptsTouch(in Touch touch) =>
        touch.StartWidget?.Node == Node || (touch.StartWidget == null && Vector2.Distance(touch.Position, Centre) <= Diagonal);

    protected override void UpdateTouch(in Touch touch)
    {
        var offset = touch.Position - Centre;
        MoveKnob(offset);
        var input = GetInput(offset);
        (Steering, Throttle) = (input.X, input.Y);
    }

    /// <summary>Returns the steering as X and the throttle as Y.</summary>
    private Vector2 GetInput(Vector2 fingerOffset)
    {
        var distance = fingerOffset.Length();
        if (distance < Diagonal * DeadZone) return default;
        var isAnalog = Settings.Options.JoyType == JoyTypeEnum.Analog;
        if (isAnalog) return fingerOffset / Math.Max(distance, Node.Area.Size.X / 2); // 1 at the edge and beyond
        return new(ToDigitalAxis(fingerOffset.X / distance), ToDigitalAxis(fingerOffset.Y / distance));
    }

    private static float ToDigitalAxis(float axis) => MathF.Abs(axis) > _axisThreshold ? MathF.Sign(axis) : 0;

    private void MoveKnob(Vector2 fingerOffset)
    {
        var maxOffset = (Node.Area.Size.X - Knob.Area.Size.X) / 2;
        var isOutside = fingerOffset.Length() > maxOffset;
        Knob.LocalPosition = new(isOutside ? Vector2.Normalize(fingerOffset) * maxOffset : fingerOffset, 0);
    }
}
