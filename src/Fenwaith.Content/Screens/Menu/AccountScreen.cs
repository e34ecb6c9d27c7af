using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The side panel in which players see and change the details of their account.</summary>
public static class AccountScreen
{
    private static AccountPanelController? Account => AccountPanelController.Instance;

    public static Node Build()
    {
        var overview = CreateOverview();
        var nickField = CreateNickField(static () => Account?.OnClickNickOk());
        var nickForm = new NickForm { Field = nickField, PriceLabel = CreateReasonLabel() };
        var passwordField = CreatePasswordField(static () => Account?.OnClickPasswordOk());
        var mailField = TextFields.CreateOutline(
            new() { MaxLength = TextRules.MaxMailLength, Submitted = static () => Account?.Mail.Submit() });
        var mailForm = new MailForm { Field = mailField, ReasonLabel = CreateReasonLabel() };
        var otherNickField = CreateNickField();
        var otherPasswordField = CreatePasswordField(static () => Account?.OnClickChangeUser());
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
            BuildOverview(overview),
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

    private static AccountOverview CreateOverview() => new()
    {
        RankView = RankBadges.CreateBadge(84),
        UserLabel = Frames.CreateLabel("", Theme.TitleFontSize, alignment: -1, weight: FontWeight.Bold).WithEllipsis(),
        NickLabel = CreateValueLabel().WithEllipsis(),
        PasswordLabel = CreateValueLabel(),
        MailLabel = CreateValueLabel().WithEllipsis(),
        SocialLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, alignment: -1).WithEllipsis(),
    };

    private static Node BuildOverview(AccountOverview overview)
    {
        var rules = new VisibilityRules();
        var view = Layout.Column().Gap(14).Grow().With(rules).Named("Overview").WithChildren(
            Layout.Row().Gap(20).WithChildren(
                overview.RankView.Node,
                Layout.Column(
                    Layout.Text(UiText.PlayingAs, Theme.SmallFontSize, Theme.MutedText),
                    Layout.Text(overview.UserLabel)).Gap(4).Grow()),
            Layout.Space(2),
            BuildDetailRow(IconSet.Person, UiText.Name, overview.NickLabel, AccountPanelController.View.Nick),
            BuildDetailRow(IconSet.Key, UiText.Password, overview.PasswordLabel, AccountPanelController.View.Password));
        if (GameServer.CanSendMail)
            view.Add(BuildDetailRow(IconSet.Mail, UiText.Mail, overview.MailLabel, AccountPanelController.View.Mail));

        var services = Layout.Column(
            Layout.Text(overview.SocialLabel),
            SignInWindow.BuildServiceButtons(rules,
                onGamesAccountClicked: AccountPanelController.OnClickLoginInGoogle,
                onSocialNetworkClicked: AccountPanelController.OnClickLoginInFacebook),
            Frames.BuildDivider()).Gap(14);
        var loginActivator = new LoginActivator { anim = new() };
        var switchAccountButton = Buttons.BuildSecondaryButton(UiText.UseOtherAccount, static () => Account?.OnClickUseOtherAccount(),
            IconSet.Exit);
        switchAccountButton.SlideFrom(SlideAnimations.RightOfScreen, loginActivator.anim, isVisible: true).With(loginActivator);
        return view.WithChildren(
            Layout.Space(),
            rules.ShowIf(static () => LinkedAccount.FirstSupportedService != SocialId.None, services),
            switchAccountButton);
    }

    /// <summary>A row with a detail of the account and a button to change it.</summary>
    private static Node BuildDetailRow(VectorIcon icon, Phrase name, Label valueLabel, AccountPanelController.View changeView) =>
        Layout.Row().Gap(18).Pad(20, 0).Height(82).WithSunkenBackground(12).Named(name.Name).WithChildren(
            UiElements.BuildIcon(icon, 26, Theme.MutedText),
            Layout.Column(Layout.Text(name, Theme.SmallFontSize, Theme.MutedText), Layout.Text(valueLabel)).Gap(3).Grow(),
            Buttons.BuildSecondaryButton(UiText.Change, () => Account?.SwitchView(changeView), height: Buttons.RowButtonHeight));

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
        var loadingIndicator = UiElements.BuildLoadingIndicator();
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

    private static Label CreateValueLabel() => Frames.CreateLabel("", alignment: -1, weight: FontWeight.SemiBold);

    private static Label CreateReasonLabel(string text = "") => Frames.CreateLabel(text, color: Theme.MutedText, alignment: -1);

    private static Node BuildBackButton() => Buttons.BuildSecondaryButton(UiText.Back, static () => Account?.SetLoginInfoMenu());
}
