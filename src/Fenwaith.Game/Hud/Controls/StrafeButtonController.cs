namespace Fenwaith.Game;

/// <summary>Lets a robot go aside for as long as a finger is on the button.</summary>
public sealed class StrafeButtonController : Component
{
    public enum StrafeType { Left, Right }

    public required StrafeType TypeOfStrafe { get; init; }
    public bool CanDoAction { get; private set; }

    public void OnEnterStrafeButton() => CanDoAction = true;

    public void OnLeaveStrafeButton()
    {
        CanDoAction = false;
        GameGuiManager.Instance?.StopStrafing();
    }

    /// <summary>Again in each step: with a finger on both buttons, the one that stays goes on.</summary>
    public override void PhysicsStep()
    {
        if (!CanDoAction) return;
        if (TypeOfStrafe == StrafeType.Left) GameGuiManager.Instance?.TurnLeft();
        else GameGuiManager.Instance?.TurnRight();
    }
}
