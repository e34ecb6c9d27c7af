namespace Fenwaith.Game;

/// <summary>Takes a way to another account away while the player is in a platoon, where the other one knows him by his name.</summary>
public sealed class LoginActivator : Component
{
    public required Motions anim { get; init; }

    public override void Frame()
    {
        if (PlatoonController.IsInPlatoon) HideLogin();
        else ShowLogin();
    }

    public void ShowLogin() => anim.Set(FramePanel.STATE_NAME, 1);
    public void HideLogin() => anim.Set(FramePanel.STATE_NAME, 0);
}
