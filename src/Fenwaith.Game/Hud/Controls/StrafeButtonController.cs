namespace Fenwaith.Game;

/// <summary>Makes a robot strafe while a finger is on the button.</summary>
public sealed class StrafeButtonController : Component
{
    public enum StrafeType { Left, Right }

    public required PlayerCommands Commands { get; init; }
    public required StrafeType TypeOfStrafe { get; init; }
    public bool CanDoAction { get; private set; }

    public void OnEnterStrafeButton() => CanDoAction = true;

    public void OnLeaveStrafeButton()
    {
        CanDoAction = false;
        Commands.StopStrafing();
    }

    /// <summary>
    /// Repeats the strafe command in every physics step. If the player holds two buttons and releases one, the other takes effect again.
    /// </summary>
    public override void OnPhysicsStep()
    {
        if (!CanDoAction) return;
        if (TypeOfStrafe == StrafeType.Left) Commands.StrafeLeft();
        else Commands.StrafeRight();
    }
}
