using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The side panel in which players see and change the details of their account.</summary>
public static class AccountScreen
{
    private static AccountPanelController? Account => AccountPanelController.Instance;
    private static bool CanAffordNick => AccountPanelController.CanAffordNickChange;

    public static Node Build()
    {
        var userLabel = Frames.CreateLabel("", Theme.TitleFontSize, alignment: -1, weight: FontWeight.Bold).WithEllipsis();
        var nameLabel = CreateValueLabel().WithEllipsis();
        var rank = RankBadges.CreateBadge(84);
        var socialLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, alignment: -1).WithEllipsis();
        var passwordLabel = CreateValueLabel();
        var mailLabel = CreateValueLabel().WithEllipsis();
        var (priceLabel, mailReasonLabel) = (CreateReasonLabel(), CreateReasonLabel());
        var (newAccountReasonLabel, otherAccountReasonLabel) = (CreateReasonLabel(), CreateReasonLabel());
        var newNick = TextFields.CreateOutline(
            new() { MaxLength = TextRules.MaxNickLength, Submitted = static () => Account?.OnClickNickOk() });
        var newPassword = TextFields.CreateOutline(
            new() { MaxLength = TextRules.MaxPasswordLength, IsMasked = true, Submitted = static () => Account?.OnClickPasswordOk() });
        var newMail = TextFields.CreateOutline(
            new() { MaxLength = TextRules.MaxMailLength, Submitted = static () => Account?.OnClickMailOk() });
        var otherNick = TextFields.CreateOutline(new() { MaxLength = TextRules.MaxNickLength });
        var otherPassword = TextFields.CreateOutline(
            new() { MaxLength = TextRules.MaxPasswordLength, IsMasked = true, Submitted = static () => Account?.OnClickChangeUser() });
        // These rules also update views that are hidden, so that each view is up to date when it opens.
        var rules = new VisibilityRules();
        Node[] views =
        [
            BuildOverview(rank, userLabel, nameLabel, passwordLabel, mailLabel, socialLabel),
            BuildNameView(rules, priceLabel, newNick),
            BuildDetailView(UiText.NewPasswordTitle, CreateReasonLabel(UiText.PasswordPurpose), UiText.PasswordFormat, newPassword),
            BuildDetailView(UiText.MailTitle, mailReasonLabel, UiText.Mail, newMail),
            BuildOtherAccountView(otherAccountReasonLabel, otherNick, otherPassword),
            BuildView(UiText.NewAccountTitle, newAccountReasonLabel,
                Layout.Space(),
                Buttons.BuildPrimaryButton(UiText.CreateAccount, static () => Account?.OnClickCreateAccount()),
                BuildBackButton()),
        ];
        var controller = new AccountPanelController
        {
            Views = views,
            RankView = rank,
            UserLabel = userLabel,
            NickLabel = nameLabel,
            PasswordLabel = passwordLabel,
            MailLabel = mailLabel,
            SocialLabel = socialLabel,
            NickPriceLabel = priceLabel,
            MailReasonLabel = mailReasonLabel,
            NewAccountLabel = newAccountReasonLabel,
            OtherAccountLabel = otherAccountReasonLabel,
            Nick = newNick,
            Password = newPassword,
            Mail = newMail,
            OtherNick = otherNick,
            OtherPassword = otherPassword,
        };
        return SidePage.Build(PanelState.AccountPanelName, "AccountAnim", UiText.Account, GoBack, views).With(rules, controller);

        static void GoBack() => MenuManager.Instance?.GoBackInPanel();
    }

    private static Node BuildOverview(
        InsigniaView rank, Label userLabel, Label nameLabel, Label passwordLabel, Label mailLabel, Label socialLabel)
    {
        var rules = new VisibilityRules();
        var view = Layout.Column().Gap(14).Grow().With(rules).Named("Overview").WithChildren(
            Layout.Row().Gap(20).WithChildren(
                rank.Node,
                Layout.Column(Layout.Text(UiText.PlayingAs, Theme.SmallFontSize, Theme.MutedText), Layout.Text(userLabel)).Gap(4).Grow()),
            Layout.Space(2),
            BuildDetailRow(IconSet.Person, UiText.Name, nameLabel, AccountPanelController.View.Nick),
            BuildDetailRow(IconSet.Key, UiText.Password, passwordLabel, AccountPanelController.View.Password));
        if (GameServer.CanSendMail) view.Add(BuildDetailRow(IconSet.Mail, UiText.Mail, mailLabel, AccountPanelController.View.Mail));

        var services = Layout.Column(
            Layout.Text(socialLabel),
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
    private static Node BuildNameView(VisibilityRules rules, Label priceLabel, TextFieldOutline nameField) =>
        BuildView(UiText.NewNickTitle, priceLabel,
            rules.ShowIf(static () => CanAffordNick, TextFields.BuildLabelledField(UiText.NickFormat, nameField)),
            Layout.Space(),
            rules.ShowIf(static () => CanAffordNick, Buttons.BuildPrimaryButton(UiText.Save, nameField.Entry.Submitted)),
            rules.ShowIf(static () => !CanAffordNick, Buttons.BuildPrimaryButton(UiText.GetCoins, AccountPanelController.OnClickGetCoins)),
            BuildBackButton());

    /// <summary>The view for changing a single detail of the account. Enter does the same as the Save button.</summary>
    private static Node BuildDetailView(Phrase title, Label reasonLabel, Phrase fieldName, TextFieldOutline field) =>
        BuildView(title, reasonLabel,
            TextFields.BuildLabelledField(fieldName, field),
            Layout.Space(),
            Buttons.BuildPrimaryButton(UiText.Save, field.Entry.Submitted),
            BuildBackButton());

    private static Node BuildOtherAccountView(Label reasonLabel, TextFieldOutline nameField, TextFieldOutline passwordField)
    {
        var view = BuildView(UiText.OtherAccountTitle, reasonLabel,
            TextFields.BuildLabelledField(UiText.Name, nameField),
            TextFields.BuildLabelledField(UiText.Password, passwordField));
        if (GameServer.CanSendMail) view.Add(
            Buttons.BuildSecondaryButton(UiText.ForgotPassword, AskForPassword, height: Buttons.RowButtonHeight));
        var loadingIndicator = UiElements.BuildLoadingIndicator();
        return view.With(new WaitingController { waitingSprite = loadingIndicator }).WithChildren(
            Layout.Space(),
            loadingIndicator,
            Buttons.BuildPrimaryButton(UiText.SignIn, passwordField.Entry.Submitted),
            BuildBackButton());

        static void AskForPassword() => Account?.OnClickForgotPassword();
    }

    private static Node BuildView(Phrase title, Label reasonLabel, params ReadOnlySpan<Node> children) =>
        Layout.Column().Gap(14).Grow().Named(title.Name).WithChildren(
            Layout.Text(title, Theme.TitleFontSize, weight: FontWeight.SemiBold),
            Layout.Text(reasonLabel.WithWrapping())).WithChildren(children);

    private static Label CreateValueLabel() => Frames.CreateLabel("", alignment: -1, weight: FontWeight.SemiBold);

    private static Label CreateReasonLabel(string text = "") => Frames.CreateLabel(text, color: Theme.MutedText, alignment: -1);

    private static Node BuildBackButton() => Buttons.BuildSecondaryButton(UiText.Back, static () => Account?.SetLoginInfoMenu());
}
