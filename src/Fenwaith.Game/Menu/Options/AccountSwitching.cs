namespace Fenwaith.Game;

/// <summary>Hides the button for switching accounts in a platoon, where the teammate knows the player by their name.</summary>
public sealed partial class LoginActivator : Component
{
    public required Animator Animator { get; init; }

    public override void OnFrame()
    {
        if (Social.Instance.Platoon.State.IsInPlatoon) HideLogin();
        else ShowLogin();
    }

    public void ShowLogin() => Animator.Set(FramePanel.StateParameter, 1);
    public void HideLogin() => Animator.Set(FramePanel.StateParameter, 0);
}

/// <summary>Shows a waiting indicator while the player switches accounts, unless that takes only a moment.</summary>
public sealed partial class WaitingController : Component
{
    private const double ShowDelaySeconds = 1.5;

    private double _waitStartTime;

    public required Node Indicator { get; init; }

    public override void OnFrame()
    {
        if (BackEndManager.Instance is not { IsChangeUser: true }) _waitStartTime = Clock.Now;
        Indicator.IsOn = Clock.Now - _waitStartTime > ShowDelaySeconds;
    }
}
