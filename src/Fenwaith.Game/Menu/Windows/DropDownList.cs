namespace Fenwaith.Game;

/// <summary>A drop-down list: a button shows the selected item and opens a list of the others.</summary>
public class DropDownList : Component
{
    public required Node Menu { get; init; }
    public required Label ActualText { get; init; }
    public string value { get; private set; } = "";

    /// <summary>Outside the main menu, shows the version of the game until the player selects something.</summary>
    public override void OnStarted()
    {
        if (MenuManager.Instance == null) ActualText.Text = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
    }

    public void OnClickPopUp() => ShowMenu();

    public void OnClickButton(string selectedText)
    {
        value = selectedText;
        ActualText.Text = selectedText;
        HideMenu();
    }

    public void ShowMenu() => Fade.Show(Menu);
    public void HideMenu() => Fade.Hide(Menu);
}
