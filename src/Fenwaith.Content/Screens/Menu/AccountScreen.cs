using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The side panel in which players see and change the details of their account.</summary>
public static class AccountScreen
{
    private static AccountPanelController? Account => AccountPanelController.Instance;

    public static Node Build()
    {
        var overview = AccountSummary.Create();
        var nickField = CreateNickField(static () => Account?.SubmitNick());
        var nickForm = new NickForm { Field = nickField, PriceLabel = CreateReasonLabel() };
        var passwordField = CreatePasswordField(static () => Account?.SubmitPassword());
        var mailField = TextFields.CreateOutline(
            new() { MaxLength = TextRules.MaxMailLength, Submitted = static () => Account?.Mail.Submit() });
        var mailForm = new MailForm { Field = mailField, ReasonLabel = CreateReasonLabel() };
        var otherNickField = CreateNickField();
        var otherPasswordField = CreatePasswordField(static () => Account?.OtherAccount.SignIn());
        var otherAccountForm = new OtherAccountForm
        {
            Nick = otherNickField,
            Password = otherPasswordField,
            HintLabel = CreateReasonLabel(),
            NewAccountLabel = CreateReasonLabel(),
        };
        // These rules also update views that are hidden, so that each view is up to date when it opens.
        var rules = new VisibilityRules();
        Node[] views =
        [
            AccountSummary.Build(overview),
            BuildNickView(rules, nickForm.PriceLabel, nickField),
            BuildDetailView(UiText.NewPasswordTitle, CreateReasonLabel(UiText.PasswordPurpose), UiText.PasswordFormat, passwordField),
            BuildDetailView(UiText.MailTitle, mailForm.ReasonLabel, UiText.Mail, mailField),
            BuildOtherAccountView(otherAccountForm, otherNickField, otherPasswordField),
            BuildView(UiText.NewAccountTitle, otherAccountForm.NewAccountLabel,
                Layout.Space(),
                Buttons.BuildPrimaryButton(UiText.CreateAccount, otherAccountForm.CreateAccount),
                BuildBackButton()),
        ];
        var page = new AccountPanelController
        {
            Views = views,
            Overview = overview,
            Nick = nickForm,
            Password = new() { Field = passwordField },
            Mail = mailForm,
            OtherAccount = otherAccountForm,
        };
        return SidePage.Build(PanelState.AccountPanelName, "AccountAnim", UiText.Account, GoBack, views).With(rules, page);

        static void GoBack() => MenuManager.Instance?.SidePanels.GoBack();
    }

    /// <summary>
    /// The view for changing the player's name. If the player can't afford a new name, a button to the shop replaces the text field.
    /// </summary>
    private static Node BuildNickView(VisibilityRules rules, Label priceLabel, TextFieldOutline field) =>
        BuildView(UiText.NewNickTitle, priceLabel,
            rules.ShowIf(static () => NickForm.CanAfford, TextFields.BuildLabelledField(UiText.NickFormat, field)),
            Layout.Space(),
            rules.ShowIf(static () => NickForm.CanAfford, Buttons.BuildPrimaryButton(UiText.Save, field.Entry.Submitted)),
            rules.ShowIf(static () => !NickForm.CanAfford,
                Buttons.BuildPrimaryButton(UiText.GetCoins, AccountPanelController.OnClickGetCoins)),
            BuildBackButton());

    /// <summary>The view for changing a single detail of the account. Enter does the same as the Save button.</summary>
    private static Node BuildDetailView(Phrase title, Label reasonLabel, Phrase fieldName, TextFieldOutline field) =>
        BuildView(title, reasonLabel,
            TextFields.BuildLabelledField(fieldName, field),
            Layout.Space(),
            Buttons.BuildPrimaryButton(UiText.Save, field.Entry.Submitted),
            BuildBackButton());

    private static Node BuildOtherAccountView(OtherAccountForm form, TextFieldOutline nameField, TextFieldOutline passwordField)
    {
        var view = BuildView(UiText.OtherAccountTitle, form.HintLabel,
            TextFields.BuildLabelledField(UiText.Name, nameField),
            TextFields.BuildLabelledField(UiText.Password, passwordField));
        if (GameServer.CanSendMail) view.Add(
            Buttons.BuildSecondaryButton(UiText.ForgotPassword, form.RequestCode, height: Buttons.RowButtonHeight));
        var loadingIndicator = ProgressBars.BuildLoadingIndicator();
        return view.With(new WaitingController { waitingSprite = loadingIndicator }).WithChildren(
            Layout.Space(),
            loadingIndicator,
            Buttons.BuildPrimaryButton(UiText.SignIn, passwordField.Entry.Submitted),
            BuildBackButton());
    }

    private static Node BuildView(Phrase title, Label reasonLabel, params ReadOnlySpan<Node> children) =>
        Layout.Column().Gap(14).Grow().Named(title.Name).WithChildren(
            Layout.Text(title, Theme.TitleFontSize, weight: FontWeight.SemiBold),
            Layout.Text(reasonLabel.WithWrapping())).WithChildren(children);

    private static TextFieldOutline CreateNickField(Action? onSubmitted = null) =>
        TextFields.CreateOutline(new() { MaxLength = TextRules.MaxNickLength, Submitted = onSubmitted });

    private static TextFieldOutline CreatePasswordField(Action onSubmitted) =>
        TextFields.CreateOutline(new() { MaxLength = TextRules.MaxPasswordLength, IsMasked = true, Submitted = onSubmitted });

    private static Label CreateReasonLabel(string text = "") =>
        Labels.CreateLabel(text, color: Theme.MutedText, alignment: Alignment.Start);

    private static Node BuildBackButton() => Buttons.BuildSecondaryButton(UiText.Back, static () => Account?.ShowOverview());
}
