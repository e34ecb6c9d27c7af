namespace Fenwaith.Game;

/// <summary>The one window in which the menu speaks to the player.</summary>
public sealed class WindowsSystemMessagesuUI : Component, IOverHangar
{
    public bool ShowNow => Node.IsLive && Fade.IsShown(Node);
    public void HidePanel() => HideThis();
    public void HideThis() => Fade.Hide(Node);

    public void SetVRInfo() => StillToCome.Tell(nameof(WindowsSystemMessagesuUI));
    public void SetLabelIsBanned() => StillToCome.Tell(nameof(WindowsSystemMessagesuUI));
    public void ShowDroneWithoutWeapon() => StillToCome.Tell(nameof(WindowsSystemMessagesuUI));
    public void ShowQuitPanel() => App.Quit();
}
