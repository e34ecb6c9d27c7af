namespace Fenwaith.Content;

/// <summary>The form for creating a clan. Depending on the situation, it ends with another button.</summary>
/// <param name="search">The search beside the form. If a clan is selected there, the button to join it is highlighted.</param>
internal sealed class ClanCreationForm(ClanFounding founding, ClanSearch search)
{
    /// <summary>The button at the end. Secondary if a clan to join is selected, locked if the player may not create one.</summary>
    private enum FormButton { None, Create, SecondaryCreate, GetCoins, LockedCreate }

    private readonly TextEntry _nameEntry = new() { MaxLength = TextRules.MaxClanNameLength };
    private readonly TextEntry _tagEntry = new() { MaxLength = TextRules.MaxClanTagLength };
    private readonly ClanCreationError _errorView = new()
    {
        Text = Labels.CreateLabel("", Theme.SmallFontSize, Theme.DangerColor, Alignment.Start).WithWrapping(),
    };

    /// <summary>The button that the player needs now. Players who want to join a clan needn't buy coins.</summary>
    private FormButton CurrentButton
    {
        get
        {
            if (founding.IsLocked) return FormButton.LockedCreate;
            if (founding.IsAffordable) return search.HasSelection ? FormButton.SecondaryCreate : FormButton.Create;
            return search.HasSelection ? FormButton.None : FormButton.GetCoins;
        }
    }

    public Node Build(VisibilityRules rules)
    {
        var price = Prices.BuildPrice(ClanFounding.Price, size: Theme.LeadFontSize);
        var createButton = Buttons.BuildPrimaryButton(UiText.CreateClan, CreateClan).BlockEarlyClicks();
        var secondaryCreateButton =
            Buttons.BuildSecondaryButton(UiText.CreateClan, CreateClan, height: Buttons.PrimaryButtonHeight).BlockEarlyClicks();
        var lockedButton = Buttons.BuildSecondaryButton(
            UiText.CreateClan, ClanFounding.ExplainLock, IconSet.Lock, Buttons.PrimaryButtonHeight);
        return Layout.Column().Gap(14).Grow().WithChildren(
            SocialElements.BuildHeading(UiText.CreateClan),
            TextFields.BuildField(_nameEntry, UiText.ClanName),
            TextFields.BuildField(_tagEntry, UiText.ClanTag),
            Layout.Text(_errorView.Text).With(_errorView),
            Layout.Space(),
            // The price is only shown above a button for founding a clan or for buying coins, because joining is free.
            rules.ShowIf(() => CurrentButton is not (FormButton.None or FormButton.LockedCreate),
                Layout.Row(Layout.Text(UiText.Price, color: Theme.MutedText), Layout.Space(), price).Height(40)),
            rules.ShowIf(() => CurrentButton == FormButton.Create, createButton),
            rules.ShowIf(() => CurrentButton == FormButton.GetCoins, Buttons.BuildPrimaryButton(UiText.GetCoins, BuyCoins)),
            rules.ShowIf(() => CurrentButton == FormButton.SecondaryCreate, secondaryCreateButton),
            rules.ShowIf(() => CurrentButton == FormButton.LockedCreate, lockedButton));
    }

    private static void BuyCoins() => ShopPage.Instance?.Open(ShopTab.Coins);

    private void CreateClan()
    {
        _errorView.Text.Text = "";
        founding.Found(_nameEntry.Text.Trim(), _tagEntry.Text.Trim(), _errorView.Show);
    }

    /// <summary>Shows why a clan can't be created. The text blinks, so that players notice it again.</summary>
    private sealed class ClanCreationError : Component
    {
        private const double BlinkSeconds = 2; // the text blinks once a second for this time

        public required Label Text { get; init; }

        private double _shownTime = double.NegativeInfinity;

        public void Show(Phrase reason)
        {
            Text.Text = reason;
            _shownTime = Clock.Now;
        }

        public override void OnFrame()
        {
            var elapsedSeconds = Clock.Now - _shownTime;
            var isFaint = elapsedSeconds < BlinkSeconds && elapsedSeconds % 1 >= 0.5;
            Text.Color = Theme.DangerColor.Fade(isFaint ? 0.55f : 1);
        }
    }
}
