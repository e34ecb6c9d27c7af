using View = Fenwaith.Game.AccountPanelController.View;

namespace Fenwaith.Content;

/// <summary>The first view of the account page: the details of the account, and buttons to change them.</summary>
internal static class AccountSummary
{
    public static AccountOverview Create() => new()
    {
        RankView = RankBadges.CreateBadge(size: 84),
        UserLabel = Labels.CreateLabel("", Theme.TitleFontSize, alignment: Alignment.Start, weight: FontWeight.Bold).WithEllipsis(),
        NickLabel = CreateValueLabel().WithEllipsis(),
        PasswordLabel = CreateValueLabel(),
        MailLabel = CreateValueLabel().WithEllipsis(),
        SocialLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.Start).WithEllipsis(),
    };

    public static Node Build(AccountPage page)
    {
        var overview = page.Overview;
        var rules = new VisibilityRules();
        var view = Layout.Column().Gap(14).Grow().With(rules).Named("Overview").WithChildren(
            Layout.Row().Gap(20).WithChildren(
                overview.RankView.Node,
                Layout.Column(
                    Layout.Text(UiText.PlayingAs, Theme.SmallFontSize, Theme.MutedText),
                    Layout.Text(overview.UserLabel)).Gap(4).Grow()),
            Layout.Space(2),
            BuildDetailRow(page, IconSet.Person, UiText.Name, overview.NickLabel, View.Nick),
            BuildDetailRow(page, IconSet.Key, UiText.Password, overview.PasswordLabel, View.Password));
        if (GameServer.CanSendMail)
            view.Add(BuildDetailRow(page, IconSet.Mail, UiText.Mail, overview.MailLabel, View.Mail));

        var services = Layout.Column(
            Layout.Text(overview.SocialLabel),
            SignInWindow.BuildServiceButtons(rules,
                onGamesAccountClicked: AccountPage.OnClickLoginInGoogle,
                onSocialNetworkClicked: AccountPage.OnClickLoginInFacebook),
            Frames.BuildDivider()).Gap(14);
        var loginActivator = new LoginActivator { Animator = new() };
        var switchAccountButton = Buttons.BuildSecondaryButton(UiText.UseOtherAccount, page.UseOtherAccount, IconSet.Exit);
        switchAccountButton.SlideFrom(SlideAnimations.RightOfScreen, loginActivator.Animator, isVisible: true).With(loginActivator);
        return view.WithChildren(
            Layout.Space(),
            rules.ShowIf(static () => SupportedServices.First != SocialId.None, services),
            switchAccountButton);
    }

    private static Node BuildDetailRow(
        AccountPage page, VectorIcon icon, Phrase name, Label valueLabel, View changeView) =>
        Layout.Row().Gap(18).Pad(20, 0).Height(82).WithSunkenBackground(radius: 12).Named(name.Name).WithChildren(
            Icons.BuildIcon(icon, 26, Theme.MutedText),
            Layout.Column(Layout.Text(name, Theme.SmallFontSize, Theme.MutedText), Layout.Text(valueLabel)).Gap(3).Grow(),
            Buttons.BuildSecondaryButton(UiText.Change, () => page.SwitchView(changeView), height: Buttons.RowButtonHeight));

    private static Label CreateValueLabel() => Labels.CreateLabel("", alignment: Alignment.Start, weight: FontWeight.SemiBold);
}
