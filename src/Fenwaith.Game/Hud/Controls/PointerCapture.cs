namespace Fenwaith.Game;

/// <summary>Captures the mouse pointer during a battle, so that mouse movements turn the camera.</summary>
public sealed class PointerCapture : Component
{
    public Node? SpectatorPanel { get; init; }

    public override void OnFrame()
    {
        var shouldCapture = !GameWindow.IsAnyOpen
            && GameManager.Instance is { IsGameOver: false }
            && IsTurningCamera();
        if (shouldCapture == Controls.IsPointerCaptured) return;
        if (shouldCapture) SystemUtils.LockCursor();
        else SystemUtils.UnlockCursor();
    }

    /// <summary>Spectators need the pointer for buttons, and turn the camera by dragging elsewhere.</summary>
    private bool IsTurningCamera()
    {
        if (SpectatorPanel is not { IsOn: true }) return true;
        if (Controls.IsPointerCaptured) return Controls.PointerIsDown();
        return Controls.PointerWentDown() && !SpectatorPanel.Area.Contains(Controls.Pointer);
    }

    public override void OnDestroyed() => SystemUtils.UnlockCursor();
}
