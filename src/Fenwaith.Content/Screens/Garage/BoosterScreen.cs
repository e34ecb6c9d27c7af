namespace Fenwaith.Content;

/// <summary>The four booster slots, and the page on which the player fills them.</summary>
public static class BoosterScreen
{
    private static readonly (SlotId Slot, string Kind, VectorIcon Icon)[] _slots =
    [
        (SlotId.slot01, "Ammo",      IconSet.Shell),
        (SlotId.slot02, "Armor",     IconSet.Shield),
        (SlotId.slot03, "Engine",    IconSet.Engine),
        (SlotId.slot04, "ViewRange", IconSet.Sensor),
    ];

    /// <summary>The icons of all boosters. Boosters of the same kind share an icon.</summary>
    public static BoosterSpritesList CreateIconList()
    {
        var icons = new Dictionary<string, VectorIcon> { ["Empty"] = IconSet.Plus };
        foreach (var (_, kind, icon) in _slots)
            for (var strength = 1; strength <= BoosterTexts.BoostersPerKind; strength++) icons[$"{kind}{strength:00}"] = icon;
        return new() { IconsByName = icons };
    }

    /// <summary>The booster slots. The main menu and the booster page show them.</summary>
    public static Node BuildSlots(out BoosterSlotuUI[] slots)
    {
        slots = new BoosterSlotuUI[_slots.Length];
        var column = Layout.Column().CrossAlign(-1).Named("Slots");
        for (var i = 0; i < slots.Length; i++) column.Add(BuildSlot(_slots[i].Slot, _slots[i].Icon, out slots[i]));
        return column;
    }

    private static Node BuildSlot(SlotId id, VectorIcon slotIcon, out BoosterSlotuUI slot)
    {
        BoosterSlotuUI createdSlot = null!;
        var button = Layout.Column().Gap(6).CrossAlign(0).Align(0).Size(80, 80).Named(id.ToString());
        button.MakeClickable(() => createdSlot.OnClickSlot()).WithChildren(
            UiElements.BuildIcon(slotIcon, 34, Theme.PrimaryColor).AssignTo(out var boosterIcon),
            UiElements.BuildIcon(IconSet.Plus, 28, Theme.FaintText).AssignTo(out var emptyMarker),
            Layout.Text(out var effectLabel, Theme.TinyFontSize, weight: FontWeight.SemiBold),
            UiElements.BuildSelectionOutline().AssignTo(out var selectionMark));
        slot = createdSlot = new()
        {
            slotId = id,
            BoosterText = effectLabel,
            Icon = boosterIcon,
            EmptyMarker = emptyMarker,
            SelectionMark = selectionMark,
        };
        return button.With(createdSlot);
    }

    public static Node Build()
    {
        BoosterSlotPaneluUI page = null!;
        var header = Dialogs.BuildPageHeader(UiText.Boosters, static () => BoosterSlotPaneluUI.Instance?.GoBack());
        header.SlideFrom(SlideAnimations.AboveScreen, out var headerAnimator);
        var balances = PurchaseElements.BuildWallet().SlideFrom(SlideAnimations.AboveScreen, out var balancesAnimator);
        var slotColumn = BuildSlots(out var boosterSlots).Pin(0, 0.5f, Theme.ScreenMargin)
            .SlideFrom(SlideAnimations.LeftOfScreen, out var slotsAnimator);

        var entries = new BoosterUI[BoosterTexts.BoostersPerKind];
        var tiles = Layout.Row().Gap(10).Named("Entries");
        for (var i = 0; i < entries.Length; i++)
        {
            var index = i;
            tiles.Add(BuildEntry(() => page.OnClickBooster(index), out entries[i]));
        }
        var refillSwitch = InputControls.BuildSwitch(isOn: false, isOn => page.OnClickAutoRefill(isOn));
        var toggleSwitch = refillSwitch.Get<ToggleSwitch>()!;
        var panel = Dialogs.BuildSidePanel(hasBalances: true,
            Layout.Row().Gap(12).WithChildren(
                Layout.Text(out var kindLabel, Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold),
                Layout.Space(),
                Layout.Text(UiText.YourRating, Theme.SmallFontSize, Theme.MutedText),
                Layout.Text(out var ratingLabel, Theme.LeadFontSize, weight: FontWeight.SemiBold)),
            tiles,
            Layout.Space(4),
            Layout.Text(out var nameLabel, Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold),
            Layout.BuildWrappedText(out var textLabel, Theme.BodyFontSize, Theme.MutedText, alignment: -1),
            Layout.Space(),
            Frames.BuildDivider(),
            Layout.Row().Gap(16).WithChildren(
                UiElements.BuildIcon(IconSet.Refill, 26, Theme.MutedText),
                Layout.Column().Gap(3).Grow().WithChildren(
                    Layout.Text(UiText.RefillAutomatically),
                    Layout.BuildWrappedText(UiText.RefillDescription, Theme.SmallFontSize, Theme.MutedText)),
                refillSwitch),
            PurchaseElements.BuildBuyPanel(out var offer),
            Buttons.BuildSecondaryButton(UiText.RemoveBooster, () => page.OnClickEmptyBooster()).BlockEarlyClicks()
                .AssignTo(out var emptyButton));
        panel.SlideFrom(SlideAnimations.RightOfScreen, out var panelAnimator);

        ReadOnlySpan<Animator> panelAnimators = [headerAnimator, balancesAnimator, slotsAnimator, panelAnimator];
        var screen = Pages.BuildSlidingPage("BoosterPanel", out var pageAnimator, panelAnimators, previewArea: null, header, balances,
            slotColumn, panel);
        page = new()
        {
            Slide = pageAnimator,
            Slots = boosterSlots,
            BoosterTiles = entries,
            KindLabel = kindLabel,
            lblIsVR = ratingLabel,
            lblHeader = nameLabel,
            lblDescr = textLabel,
            Offer = offer,
            RemoveButton = emptyButton,
            ShowAutoRefill = isOn => toggleSwitch.IsOn = isOn,
        };
        return screen.With(page);
    }

    private static Node BuildEntry(Action onClicked, out BoosterUI entry)
    {
        var icon = new Icon();
        var glow = SelectionGlow.Build(38);
        var tile = Layout.Column().Gap(9).CrossAlign(0).Align(0).Size(88, 104).MakeClickable(onClicked).Named("Entry").WithChildren(
            new Node("Icon").Size(36, 36).WithChildren(glow, new Node("Sign") { icon }.Fill()),
            Layout.Text(out var effectLabel, Theme.SmallFontSize, weight: FontWeight.SemiBold),
            UiElements.BuildIcon(IconSet.Lock, 18, Theme.MutedText).Pin(1, 1, 7, 7).AssignTo(out var padlock),
            UiElements.BuildSelectionOutline().AssignTo(out var selectionMark));
        entry = new()
        {
            BoosterText = effectLabel,
            Icon = icon,
            UnlockedColor = Theme.PrimaryColor,
            LockedColor = Theme.FaintText,
            Lock = padlock,
            SelectionMark = selectionMark,
            BoosterEmitter = glow,
        };
        return tile.With(entry);
    }
}
