namespace Fenwaith.Game;

/// <summary>Makes a robot strafe while a finger is on the button.</summary>
public sealed partial class StrafeButtonController : Component
{
    public enum StrafeType { Left, Right }

    public required PlayerCommands Commands { get; init; }
    public required StrafeType Direction { get; init; }
    public bool IsHeld { get; private set; }

    public void OnEnterStrafeButton() => IsHeld = true;

    public void OnLeaveStrafeButton()
    {
        IsHeld = false;
        Commands.StopStrafing();
    }

    /// <summary>
    /// Repeats the strafe command in every physics step. If the player holds two buttons and releases one, the other takes effect again.
    /// </summary>
    public override void OnPhysicsStep()
    {
        if (!IsHeld) return;
        if (Direction == StrafeType.Left) Commands.StrafeLeft();
        else Commands.StrafeRight();
    }
}
