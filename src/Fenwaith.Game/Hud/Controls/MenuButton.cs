/*
 * Opens the menu on release, if PlayerCommands has a battle.
 */
namespace Fenwaith.Game;

public sealed class MenuButton(PlayerCommands commands) : GuiButton
{
    public override void OnRelease() => commands.OpenMenu();
}
