namespace Fenwaith.Game;

/// <summary>Makes a robot strafe while a finger is on the button.</summary>
public class StrafeButton : Component
{
    public enum StrafeType { Left, Right }

    public required PlayerCommands Commands { get; init; }
    public required StrafeType Direction { get; init; }
    public bool IsHeld { get; private set; }

    public void OnPressed() => IsHeld = true;

    public void OnReleased()
    {
        IsHeld = false;
        Commands.StopStrafing();
    }

    /// <summary>Repeats the command, so that it takes effect again when the opposite button is released.</summary>
    public override void OnPhysicsStep()
    {
        if (!IsHeld) return;
        if (Direction == StrafeType.Left) Commands.StrafeLeft();
        else Commands.StrafeRight();
    }
}
