namespace Fenwaith.Game;

public sealed class MenuButton : GuiButton
{
    public override void OnRelease() => GameManager.Instance?.PlayerControls.OpenMenu();
}
