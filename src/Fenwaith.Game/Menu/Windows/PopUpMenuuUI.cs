namespace Fenwaith.Game;

/// <summary>One of several words, chosen from a list that it opens.</summary>
public sealed class PopUpMenuuUI : Component
{
    /// <summary>The open list.</summary>
    public required Node Menu { get; init; }
    public required Label ActualText { get; init; }

    public string value { get; private set; } = "";

    /// <summary>Outside the hangar nothing is chosen at first, and the version stands there.</summary>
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
