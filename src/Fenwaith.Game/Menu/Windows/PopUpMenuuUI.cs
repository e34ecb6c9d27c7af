namespace Fenwaith.Game;

/// <summary>A button that shows the selected text and opens a list to choose another one.</summary>
public sealed class PopUpMenuuUI : Component
{
    /// <summary>The list with the texts to choose from.</summary>
    public required Node Menu { get; init; }
    public required Label ActualText { get; init; }

    public string value { get; private set; } = "";

    /// <summary>Outside the main menu nothing is selected at first, and the game's version is shown.</summary>
    public override void Started()
    {
        if (MenuManager.Instance == null) ActualText.Text = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
    }

    public void OnClickPopUp() => ShowMenu();

    public void OnClickButton(string chosen)
    {
        value = chosen;
        ActualText.Text = chosen;
        HideMenu();
    }

    public void ShowMenu() => Fade.Show(Menu);
    public void HideMenu() => Fade.Hide(Menu);
}
