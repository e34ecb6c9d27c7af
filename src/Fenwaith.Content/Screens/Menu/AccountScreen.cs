using Fenwaith.Net;
using View = Fenwaith.Game.AccountPanelController.View;

namespace Fenwaith.Content;

/// <summary>The side panel in which players see and change the details of their account.</summary>
public static class AccountScreen
{
    private static AccountPanelController? Account => AccountPanelController.Instance;

    public static Node Build()
    {
        // These rules also update views that are hidden, so that each view is up to date when it opens.
        var rules = new VisibilityRules();
        var overview = AccountSummary.Create();
        var (nickForm, nickView) = BuildNickForm(rules);
        var (passwordForm, passwordView) = BuildPasswordForm();
        var (mailForm, mailView) = BuildMailForm();
        var (otherAccountForm, otherAccountView) = BuildOtherAccountForm();
        var views = new Dictionary<View, Node>
        {
            [View.Overview] = AccountSummary.Build(overview),
            [View.Nick] = nickView,
            [View.Password] = passwordView,
            [View.Mail] = mailView,
            [View.OtherAccount] = otherAccountView,
            [View.NewAccount] = BuildNewAccountView(otherAccountForm),
        };
        var page = new AccountPanelController
        {
            Views = views,
            Overview = overview,
            Nick = nickForm,
            Password = passwordForm,
            Mail = mailForm,
            OtherAccount = otherAccountForm,
        };
        return SidePage.Build(PanelState.AccountPanelName, "AccountAnim", UiText.Account, GoBack, [.. views.Values]).With(rules, page);

        static void GoBack() => MenuManager.Instance?.SidePanels.GoBack();
    }

    /// <summary>
    /// The form for changing the player's name. If the player can't afford a new name, a button to the shop replaces the text field.
    /// </summary>
    private static (NickForm Form, Node View) BuildNickForm(VisibilityRules rules)
    {
        var field = CreateNickField(static () => Account?.SubmitNick());
        var form = new NickForm { Field = field, PriceLabel = CreateReasonLabel() };
        var view = BuildView(UiText.NewNickTitle, form.PriceLabel,
            rules.ShowIf(CanAfford, TextFields.BuildLabelledField(UiText.NickFormat, field)),
            Layout.Space(),
            rules.ShowIf(CanAfford, Buttons.BuildPrimaryButton(UiText.Save, field.Entry.Submitted)),
            rules.ShowIf(static () => !CanAfford(),
                Buttons.BuildPrimaryButton(UiText.GetCoins, static () => ShopPanelController.Instance?.Open(ShoppingEnum.Coins))),
            BuildBackButton());
        return (form, view);

        static bool CanAfford() => Account is { CanAffordNick: true };
    }

    private static (PasswordForm Form, Node View) BuildPasswordForm()
    {
        var field = CreatePasswordField(static () => Account?.SubmitPassword());
        var view = BuildDetailView(UiText.NewPasswordTitle, CreateReasonLabel(UiText.PasswordPurpose), UiText.PasswordFormat, field);
        return (new() { Field = field }, view);
    }

    private static (MailForm Form, Node View) BuildMailForm()
    {
        var field = TextFields.CreateOutline(
            new() { MaxLength = TextRules.MaxMailLength, Submitted = static () => Account?.SubmitMail() });
        var form = new MailForm { Field = field, ReasonLabel = CreateReasonLabel() };
        return (form, BuildDetailView(UiText.MailTitle, form.ReasonLabel, UiText.Mail, field));
    }

    /// <summary>The form for signing in to another account.</summary>
    private static (OtherAccountForm Form, Node View) BuildOtherAccountForm()
    {
        var nickField = CreateNickField();
        var passwordField = CreatePasswordField(static () => Account?.SignIn());
        var form = new OtherAccountForm
        {
            Nick = nickField,
            Password = passwordField,
            HintLabel = CreateReasonLabel(),
            NewAccountLabel = CreateReasonLabel(),
        };
        var view = BuildView(UiText.OtherAccountTitle, form.HintLabel,
            TextFields.BuildLabelledField(UiText.Name, nickField),
            TextFields.BuildLabelledField(UiText.Password, passwordField));
        if (GameServer.CanSendMail)
            view.Add(Buttons.BuildSecondaryButton(UiText.ForgotPassword, static () => Account?.RequestCode(), height: Buttons.RowButtonHeight));
        var loadingIndicator = ProgressBars.BuildLoadingIndicator();
        view.With(new WaitingController { Indicator = loadingIndicator }).WithChildren(
            Layout.Space(),
            loadingIndicator,
            Buttons.BuildPrimaryButton(UiText.SignIn, passwordField.Entry.Submitted),
            BuildBackButton());
        return (form, view);
    }

    /// <summary>Asks whether to create an account, because there is none with the name that was entered.</summary>
    private static Node BuildNewAccountView(OtherAccountForm form) =>
        BuildView(UiText.NewAccountTitle, form.NewAccountLabel,
            Layout.Space(),
            Buttons.BuildPrimaryButton(UiText.CreateAccount, static () => Account?.CreateAccount()),
            BuildBackButton());

    /// <summary>The view for changing a single detail of the account. Enter does the same as the Save button.</summary>
    private static Node BuildDetailView(Phrase title, Label reasonLabel, Phrase fieldName, TextFieldOutline field) =>
        BuildView(title, reasonLabel,
            TextFields.BuildLabelledField(fieldName, field),
            Layout.Space(),
            Buttons.BuildPrimaryButton(UiText.Save, field.Entry.Submitted),
            BuildBackButton());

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
