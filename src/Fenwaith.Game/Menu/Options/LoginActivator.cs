namespace Fenwaith.Game;

/// <summary>
/// Hides the button for switching accounts while the player is in a platoon, because their teammate knows them by their name.
/// </summary>
public sealed class LoginActivator : Component
{
    public required Animator anim { get; init; }

    public override void OnFrame()
    {
        if (Social.Platoon.State.IsInPlatoon) HideLogin();
        else ShowLogin();
    }

    public void ShowLogin() => anim.Set(FramePanel.STATE_NAME, 1);
    public void HideLogin() => anim.Set(FramePanel.STATE_NAME, 0);
}
