namespace Fenwaith.Game;

/// <summary>Page on which the player chooses the era to fight in. Skipped if the build has vehicles of only one era.</summary>
public class EraSelectionPage : HangarPage
{
    public bool ISShow => IsOpen;

    public required Node ReturnButton { get; init; }

    protected override Swipe? BackSwipe => null;

    public void OpenOrSkip()
    {
        if (AppSettings.Current.HasEraSelector) Open();
        else SelectEra(AppSettings.Current.DefaultEra);
    }

    public void OnClickWW2() => SelectEra(EnumEra.ww2);
    public void OnClickModern() => SelectEra(EnumEra.modernEra);

    /// <summary>Asks whether to quit, because no page comes before this one.</summary>
    public override void GoBack() => MenuManager.Instance?.ShowQuit();

    protected override void ShowValues() { }

    private void SelectEra(EnumEra era)
    {
        UserSettings.Instance.Era = era;
        Close();
        MenuManager.Instance?.ShowMenu();
    }

    public override void OnFrame()
    {
        base.OnFrame();
        ReturnButton.IsOn = AppSettings.Current.HasEraSelector && MenuManager.Instance is { IsHangarUncovered: true };
    }
}
