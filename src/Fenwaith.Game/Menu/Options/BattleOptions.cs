namespace Fenwaith.Game;

/// <summary>The menu during a battle, with the options and the buttons to resume or leave.</summary>
public class BattleOptions : OptionsList
{
    private readonly Swipe _swipe = new(minFraction: 0.1f);

    protected override void ApplyChanges()
    {
        if (GameManager.Instance is not { } battle) return;
        battle.ApplyUserSettings();
        if (battle.Vehicles.Own?.Drive is RobotParameters robotParameters) robotParameters.ApplyJoystickSetting();
    }

    public void OnClickResume()
    {
        GameWindow.HidePlayerWindows(); // also closes windows that were opened from this menu
        GameManager.Instance?.PlayerControls.OnMenuClosed();
    }

    public void OnClickQuit()
    {
        GameWindow.Options.Hide();
        if (GameConfig.IsTutorial) GameScenes.LoadMenu(); // players lose nothing by leaving the tutorial
        else WindowManager.ShowWindowConfirmQuitGame();
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (_swipe.CheckSwipe().Y < 0) OnClickResume();
    }
}

/// <summary>A small menu during a battle, with buttons to resume, open the options or leave.</summary>
public sealed class WindowGameMenu : Component
{
    public void OnClickResumeButton()
    {
        DeactivateWindow();
        GameManager.Instance?.PlayerControls.OnMenuClosed();
    }

    public void OnClickOptionsButton()
    {
        DeactivateWindow();
        WindowManager.ShowWindowOptions();
    }

    public void OnClickQuitButton()
    {
        DeactivateWindow();
        GameManager.Instance?.End.Leave();
    }

    public static void DeactivateWindow() => GameWindow.BattleMenu.Hide();
}
