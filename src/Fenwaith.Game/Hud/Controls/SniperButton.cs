namespace Fenwaith.Game;

public sealed class SniperButton : GuiButton
{
    public override void OnRelease() => GameGuiManager.Instance?.OnClickSniperButton();
}
