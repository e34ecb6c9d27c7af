namespace Fenwaith.Game;

/// <summary>The menu over a battle: go on, leave, and the options.</summary>
public sealed class PanelOptionsuUI : OptionsList
{
    protected override void ApplyChanges() => GameManager.Instance?.ApplyUserSettings();

    public void OnClickResume()
    {
        WindowManager.HideWindowOptions();
        GameManager.Instance?.DeActivateWindowGameMenu();
    }

    public void OnClickQuit()
    {
        WindowManager.HideWindowOptions();
        if (GameConfig.IsTutorial) AppManager.LoadMenuScene(); // nothing was fought for
        else GameManager.Instance?.UserQuitTheGame();
    }
}
