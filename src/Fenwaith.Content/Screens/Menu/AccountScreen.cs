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
        var views = new Dictionary<View, Node>();
        var page = new AccountPanelController
        {
            Views = views,
            Overview = AccountSummary.Create(),
            Nick = new() { Field = nickField, PriceLabel = CreateReasonLabel() },
            Password = new() { Field = passwordField },
            Mail = new() { Field = mailField, ReasonLabel = CreateReasonLabel() },
            OtherAccount = new()
            {
                NickField = otherNickField,
                PasswordField = otherPasswordField,
                HintLabel = CreateReasonLabel(),
                NewAccountLabel = CreateReasonLabel(),
            },
        };
        // Enter does the same as the button of a form
        nickField.Entry.Submitted = page.SubmitNick;
        passwordField.Entry.Submitted = page.SubmitPassword;
        mailField.Entry.Submitted = page.SubmitMail;
        otherPasswordField.Entry.Submitted = page.SignIn;

        // These rules also update views that are hidden, so that each view is up to date when it opens.
        var rules = new VisibilityRules();
        views[View.Overview] = AccountSummary.Build(page);
        views[View.Nick] = BuildNickView(page, nickField, rules);
        views[View.Password] =
            BuildDetailView(page, UiText.NewPasswordTitle, CreateReasonLabel(UiText.PasswordPurpose), UiText.PasswordFormat, passwordField);
        views[View.Mail] = BuildDetailView(page, UiText.MailTitle, page.Mail.ReasonLabel, UiText.Mail, mailField);
        views[View.OtherAccount] = BuildOtherAccountView(page, otherNickField, otherPasswordField);
        views[View.NewAccount] = BuildNewAccountView(page);
        return SidePage.Build(PanelState.AccountPanelName, "AccountAnim", UiText.Account, GoBack, [.. views.Values]).With(rules, page);

        static void GoBack() => MenuManager.Instance?.SidePanels.GoBack();
    }

    /// <summary>The view for changing the player's name. It leads to the shop instead if the player can't afford a new one.</summary>
    private static Node BuildNickView(AccountPanelController page, TextFieldOutline field, VisibilityRules rules) =>
        BuildView(UiText.NewNickTitle, page.Nick.PriceLabel,
            rules.ShowIf(() => page.CanAffordNick, TextFields.BuildLabelledField(UiText.NickFormat, field)),
            Layout.Space(),
            rules.ShowIf(() => page.CanAffordNick, Buttons.BuildPrimaryButton(UiText.Save, field.Entry.Submitted)),
            rules.ShowIf(() => !page.CanAffordNick,
                Buttons.BuildPrimaryButton(UiText.GetCoins, static () => ShopPanelController.Instance?.Open(ShoppingEnum.Coins))),
            BuildBackButton(page));

    /// <summary>The view for signing in to another account.</summary>
    private static Node BuildOtherAccountView(AccountPanelController page, TextFieldOutline nickField, TextFieldOutline passwordField)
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
            Buttons.BuildPrimaryButton(UiText.SignIn, passwordField.Entry.Submitted),
            BuildBackButton(page));
    }

    /// <summary>Asks whether to create an account, because there is none with the name that was entered.</summary>
    private static Node BuildNewAccountView(AccountPanelController page) =>
        BuildView(UiText.NewAccountTitle, page.OtherAccount.NewAccountLabel,
            Layout.Space(),
            Buttons.BuildPrimaryButton(UiText.CreateAccount, page.CreateAccount),
            BuildBackButton(page));

    /// <summary>The view for changing a single detail of the account.</summary>
    /// <param name="reasonLabel">Says why the detail is useful, or what a change costs.</param>
    private static Node BuildDetailView(
        AccountPanelController page, Phrase title, Label reasonLabel, Phrase fieldName, TextFieldOutline field) =>
        BuildView(title, reasonLabel,
            TextFields.BuildLabelledField(fieldName, field),
            Layout.Space(),
            Buttons.BuildPrimaryButton(UiText.Save, field.Entry.Submitted),
            BuildBackButton(page));

    private static Node BuildView(Phrase title, Label reasonLabel, params ReadOnlySpan<Node> children) =>
        Layout.Column().Gap(14).Grow().Named(title.Name).WithChildren(
            Layout.Text(title, Theme.TitleFontSize, weight: FontWeight.SemiBold),
            Layout.Text(reasonLabel.WithWrapping())).WithChildren(children);

    private static TextFieldOutline CreateNickField() => TextFields.CreateOutline(new() { MaxLength = TextRules.MaxNickLength });

    private static TextFieldOutline CreatePasswordField() =>
        TextFields.CreateOutline(new() { MaxLength = TextRules.MaxPasswordLength, IsMasked = true });

    private static Label CreateReasonLabel(string text = "") =>
        Labels.CreateLabel(text, color: Theme.MutedText, alignment: Alignment.Start);

    private static Node BuildBackButton(AccountPanelController page) => Buttons.BuildSecondaryButton(UiText.Back, page.ShowOverview);
}
