namespace Fenwaith.Game;

/// <summary>
/// Hides the button for switching accounts while the player is in a platoon, because their teammate knows them by their name.
/// </summary>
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
