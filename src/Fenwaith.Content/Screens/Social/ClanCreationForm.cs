using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The form for founding a clan.</summary>
/// <param name="search">The search beside the form. While a clan is selected there, the button that asks to join it is highlighted
/// instead.</param>
internal sealed class ClanCreationForm(VisibilityRules rules, ClanSearch search)
{
    private readonly TextEntry _nameEntry = new() { MaxLength = TextRules.MaxClanNameLength };
    private readonly TextEntry _tagEntry = new() { MaxLength = TextRules.MaxClanTagLength };
    private readonly ClanCreationError _errorView = new()
    {
        Text = Labels.CreateLabel("", Theme.SmallFontSize, Theme.DangerColor, Alignment.Start).WithWrapping(),
    };

    private static bool IsLocked => Social.ClanFounding.IsLocked;
    private static bool CanCreate => !IsLocked && ClanFounding.IsAffordable;
    private bool LacksCoins => !search.HasSelection && !IsLocked && !ClanFounding.IsAffordable;

    public Node Build()
    {
        var price = Prices.BuildPrice(ClanFounding.Price, size: Theme.LeadFontSize);
        return Layout.Column().Gap(14).Grow().WithChildren(
            SocialElements.BuildHeading(UiText.CreateClan),
            TextFields.BuildField(_nameEntry, UiText.ClanName),
            TextFields.BuildField(_tagEntry, UiText.ClanTag),
            Layout.Text(_errorView.Text).With(_errorView),
            Layout.Space(),
            // the price is shown only above a button for founding a clan or for buying coins, because joining is free
            rules.ShowIf(() => CanCreate || LacksCoins,
                Layout.Row(Layout.Text(UiText.Price, color: Theme.MutedText), Layout.Space(), price).Height(40)),
            rules.ShowIf(() => !search.HasSelection && CanCreate,
                Buttons.BuildPrimaryButton(UiText.CreateClan, CreateClan).BlockEarlyClicks()),
            rules.ShowIf(() => LacksCoins, Buttons.BuildPrimaryButton(UiText.GetCoins, BuyCoins)),
            rules.ShowIf(() => search.HasSelection && CanCreate,
                Buttons.BuildSecondaryButton(UiText.CreateClan, CreateClan, height: Buttons.PrimaryButtonHeight).BlockEarlyClicks()),
            rules.ShowIf(static () => IsLocked,
                Buttons.BuildSecondaryButton(UiText.CreateClan, ClanFounding.ExplainLock, IconSet.Lock, Buttons.PrimaryButtonHeight)));
    }

    private static void BuyCoins() => ShopPanelController.Instance?.Open(ShoppingEnum.Coins);

    private void CreateClan()
    {
        _errorView.Text.Text = "";
        Social.ClanFounding.Found(_nameEntry.Text.Trim(), _tagEntry.Text.Trim(), _errorView.Show);
    }

    /// <summary>
    /// Shows why a clan can't be founded. The text blinks, so that players notice it even if the reason is the same as before.
    /// </summary>
    private sealed class ClanCreationError : Component
    {
        private const double BlinkSeconds = 2;

        public required Label Text { get; init; }

        private double _shownTime = double.NegativeInfinity;

        public void Show(Phrase reason) => (Text.Text, _shownTime) = (reason, Clock.Now);

        public override void OnFrame()
        {
            var elapsedSeconds = Clock.Now - _shownTime;
            Text.Color = Theme.DangerColor.Fade(elapsedSeconds < BlinkSeconds && elapsedSeconds % 1 >= 0.5 ? 0.55f : 1);
        }
    }
}
