namespace Fenwaith.Platform;

internal sealed class PointerReader(InputQueue input, PointerCapture capture)
{
    private const int ButtonCount = 3;
    private static readonly Vector2 _unknownPosition = new(-1);

    private readonly bool[] _buttonsDown = new bool[ButtonCount];
    private Vector2 _position = _unknownPosition;

    /// <summary>Reports the pointer's position again, because its logical position has changed with the window.</summary>
    public void ForgetPosition() => _position = _unknownPosition;

    public void Read(Viewport viewport)
    {
        if (capture.IsCaptured) capture.ReadMovement();
        else if (!Controls.IsPointerCaptured && viewport.Width > 0) ReadPosition(viewport);
        for (var button = 0; button < _buttonsDown.Length; button++)
        {
            var isDown = Raylib.IsMouseButtonDown((MouseButton)button);
            if (isDown == _buttonsDown[button]) continue;
            _buttonsDown[button] = isDown;
            // The click with which the player returns to a battle must not fire.
            if (!isDown || !capture.IsPending) input.QueueButtonChange(button, isDown);
        }
        if (!capture.IsPending) input.Scroll(Raylib.GetMouseWheelMove());
    }

    private void ReadPosition(Viewport viewport)
    {
        var position = Raylib.GetMousePosition();
        if (position == _position) return;
        _position = position;
        input.MovePointer(viewport.ToLogical(position));
    }
}
