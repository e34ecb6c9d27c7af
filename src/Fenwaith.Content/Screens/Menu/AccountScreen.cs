using View = Fenwaith.Game.AccountPanelController.View;

namespace Fenwaith.Content;

/// <summary>The side panel in which players see and change the details of their account.</summary>
public static class AccountScreen
{
    public static Node Build()
    {
        var (nickField, passwordField) = (CreateNickField(), CreatePasswordField());
        var (otherNickField, otherPasswordField) = (CreateNickField(), CreatePasswordField());
        var mailField = TextFields.CreateOutline(new() { MaxLength = TextRules.MaxMailLength });
        var views = new Dictionary<View, Node>(); // filled below, because the views need the page
        var page = new AccountPage
        {
            Views = views,
            Overview = AccountSummary.Create(),
            Nick = new() { Field = nickField, PriceLabel = CreateExplanation() },
            Password = new() { Field = passwordField },
            Mail = new() { Field = mailField, ReasonLabel = CreateExplanation() },
            OtherAccount = new()
            {
                NickField = otherNickField,
                PasswordField = otherPasswordField,
                HintLabel = CreateExplanation(),
                NewAccountLabel = CreateExplanation(),
            },
        };
        // These rules also update views that are hidden, so that each view is up to date when it opens.
        var rules = new VisibilityRules();
        var passwordPurpose = CreateExplanation(UiText.PasswordPurpose);
        views[View.Overview] = AccountSummary.Build(page);
        views[View.Nick] = BuildNickView(page, nickField, rules);
        views[View.Password] =
            BuildDetailView(page, UiText.NewPasswordTitle, passwordPurpose, UiText.PasswordFormat, passwordField, page.SubmitPassword);
        views[View.Mail] = BuildDetailView(page, UiText.MailTitle, page.Mail.ReasonLabel, UiText.Mail, mailField, page.SubmitMail);
        views[View.OtherAccount] = BuildOtherAccountView(page, otherNickField, otherPasswordField);
        views[View.NewAccount] = BuildNewAccountView(page);
        return SidePage.Build(PanelState.AccountPanelName, "AccountAnim", UiText.Account, GoBack, [.. views.Values]).With(rules, page);

        static void GoBack() => MenuManager.Instance?.SidePanels.GoBack();
    }

    /// <summary>The view for changing the player's name. Without enough coins, it leads to the shop.</summary>
    private static Node BuildNickView(AccountPage page, TextFieldOutline field, VisibilityRules rules) =>
        BuildView(UiText.NewNickTitle, page.Nick.PriceLabel,
            rules.ShowIf(() => page.CanAffordNick, TextFields.BuildLabelledField(UiText.NickFormat, field)),
            Layout.Space(),
            rules.ShowIf(() => page.CanAffordNick, BuildSubmitButton(UiText.Save, field, page.SubmitNick)),
            rules.ShowIf(() => !page.CanAffordNick,
                Buttons.BuildPrimaryButton(UiText.GetCoins, static () => ShopPage.Instance?.Open(ShopTab.Coins))),
            BuildBackButton(page));

    private static Node BuildOtherAccountView(AccountPage page, TextFieldOutline nickField, TextFieldOutline passwordField)
    {
        var view = BuildView(UiText.OtherAccountTitle, page.OtherAccount.HintLabel,
            TextFields.BuildLabelledField(UiText.Name, nickField),
            TextFields.BuildLabelledField(UiText.Password, passwordField));
        if (GameServer.CanSendMail)
            view.Add(Buttons.BuildSecondaryButton(UiText.ForgotPassword, page.RequestCode, height: Buttons.RowButtonHeight));
        var loadingIndicator = ProgressBars.BuildLoadingIndicator();
        return view.With(new WaitingController { Indicator = loadingIndicator }).WithChildren(
            Layout.Space(),
            loadingIndicator,
            BuildSubmitButton(UiText.SignIn, passwordField, page.SignIn),
            BuildBackButton(page));
    }

    /// <summary>Asks whether to create an account, because there is none with the name that was entered.</summary>
    private static Node BuildNewAccountView(AccountPage page) =>
        BuildView(UiText.NewAccountTitle, page.OtherAccount.NewAccountLabel,
            Layout.Space(),
            Buttons.BuildPrimaryButton(UiText.CreateAccount, page.CreateAccount),
            BuildBackButton(page));

    /// <param name="explanation">Says why the detail is useful.</param>
    private static Node BuildDetailView(
        AccountPage page, Phrase title, Label explanation, Phrase fieldName, TextFieldOutline field, Action onSubmitted) =>
        BuildView(title, explanation,
            TextFields.BuildLabelledField(fieldName, field),
            Layout.Space(),
            BuildSubmitButton(UiText.Save, field, onSubmitted),
            BuildBackButton(page));

    private static Node BuildView(Phrase title, Label explanation, params ReadOnlySpan<Node> children) =>
        Layout.Column().Gap(14).Grow().Named(title.Name).WithChildren(
            Layout.Text(title, Theme.TitleFontSize, weight: FontWeight.SemiBold),
            Layout.Text(explanation.WithWrapping())).WithChildren(children);

    /// <summary>The button of a form. Enter in the form's last field does the same.</summary>
    private static Node BuildSubmitButton(Phrase text, TextFieldOutline lastField, Action onSubmitted)
    {
        lastField.Entry.Submitted = onSubmitted;
        return Buttons.BuildPrimaryButton(text, onSubmitted);
    }

    private static TextFieldOutline CreateNickField() => TextFields.CreateOutline(new() { MaxLength = TextRules.MaxNickLength });

    private static TextFieldOutline CreatePasswordField() =>
        TextFields.CreateOutline(new() { MaxLength = TextRules.MaxPasswordLength, IsMasked = true });

    private static Label CreateExplanation(string text = "") =>
        Labels.CreateLabel(text, color: Theme.MutedText, alignment: Alignment.Start);

    private static Node BuildBackButton(AccountPage page) => Buttons.BuildSecondaryButton(UiText.Back, page.ShowOverview);
}
