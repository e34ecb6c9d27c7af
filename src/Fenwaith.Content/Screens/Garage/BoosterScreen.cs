namespace Fenwaith.Content;

/// <summary>The four booster slots, and the page on which the player fills them.</summary>
public static class BoosterScreen
{
    private static readonly (SlotId Slot, string Kind, VectorIcon Sign)[] _slots =
    [
        (SlotId.slot01, "Ammo",      IconSet.Shell),
        (SlotId.slot02, "Armor",     IconSet.Shield),
        (SlotId.slot03, "Engine",    IconSet.Engine),
        (SlotId.slot04, "ViewRange", IconSet.Sensor),
    ];

    /// <summary>The icons of all boosters. Boosters of the same kind share an icon.</summary>
    public static BoosterSpritesList Icons()
    {
        var icons = new Dictionary<string, VectorIcon> { ["Empty"] = IconSet.Plus };
        foreach (var (_, kind, sign) in _slots)
            for (var strength = 1; strength <= BoosterTexts.BoostersPerKind; strength++) icons[$"{kind}{strength:00}"] = sign;
        return new() { Sprites = icons };
    }

    /// <summary>The booster slots. The main menu and the booster page show them.</summary>
    public static Node Slots(out BoosterSlotuUI[] slots)
    {
        slots = new BoosterSlotuUI[_slots.Length];
        var column = Kit.Column().CrossAlign(-1).Named("Slots");
        for (var i = 0; i < slots.Length; i++) column.Add(Slot(_slots[i].Slot, _slots[i].Sign, out slots[i]));
        return column;
    }

    private static Node Slot(SlotId id, VectorIcon sign, out BoosterSlotuUI slot)
    {
        BoosterSlotuUI made = null!;
        var part = Kit.Column().Gap(6).CrossAlign(0).Align(0).Size(80, 80).Named(id.ToString());
        part.Clickable(() => made.OnClickSlot()).And(
            Parts.Icon(sign, 34, Theme.Action).As(out var icon),
            Parts.Icon(IconSet.Plus, 28, Theme.Faint).As(out var empty),
            Kit.Text(out var effect, Theme.Tiny, weight: FontWeight.SemiBold),
            Parts.Chosen().As(out var mark));
        slot = made = new()
        {
            slotId = id,
            BoosterText = effect,
            Icon = icon,
            EmptyMarker = empty,
            Mark = mark,
        };
        return part.With(made);
    }

    public static Node Build()
    {
        BoosterSlotPaneluUI page = null!;
        var head = Dialogs.Header(Words.Boosters, static () => BoosterSlotPaneluUI.Instance?.GoBack());
        head.SlidesFrom(Slides.Up, out var above);
        var wallet = Offers.Wallet().SlidesFrom(Slides.Up, out var aboveRight);
        var slots = Slots(out var places).Pin(0, 0.5f, Theme.ScreenMargin)
            .SlidesFrom(Slides.Left, out var left);

        var entries = new BoosterUI[BoosterTexts.BoostersPerKind];
        var tiles = Kit.Row().Gap(10).Named("Entries");
        for (var i = 0; i < entries.Length; i++)
        {
            var place = i;
            tiles.Add(Entry(() => page.OnClickBooster(place), out entries[i]));
        }
        var refill = Choices.Switch(isOn: false, isOn => page.OnClickAutoRefill(isOn));
        var look = refill.Get<SwitchLook>()!;
        var panel = Dialogs.SidePanel(hasWallet: true,
            Kit.Row().Gap(12).And(
                Kit.Text(out var kind, Theme.Title, side: -1, weight: FontWeight.SemiBold),
                Kit.Space(),
                Kit.Text(Words.YourRating, Theme.Small, Theme.Soft),
                Kit.Text(out var rating, Theme.Lead, weight: FontWeight.SemiBold)),
            tiles,
            Kit.Space(4),
            Kit.Text(out var name, Theme.Lead, side: -1, weight: FontWeight.SemiBold),
            Kit.Lines(out var text, Theme.Body, Theme.Soft, side: -1),
            Kit.Space(),
            Frames.Rule(),
            Kit.Row().Gap(16).And(
                Parts.Icon(IconSet.Refill, 26, Theme.Soft),
                Kit.Column().Gap(3).Grow().And(
                    Kit.Text(Words.RefillsItself),
                    Kit.Lines(Words.RefillReason, Theme.Small, Theme.Soft)),
                refill),
            Offers.BuyPanel(out var offer),
            Buttons.Secondary(Words.EmptySlot, () => page.OnClickEmptyBooster()).EnabledOnceSeen().As(out var empty));
        panel.SlidesFrom(Slides.Right, out var beside);

        ReadOnlySpan<Animator> slides = [above, aboveRight, left, beside];
        var screen = Pages.Sliding("BoosterPanel", out var slide, slides, thing: null, head, wallet,
            slots, panel);
        page = new()
        {
            Slide = slide,
            Slots = places,
            Entries = entries,
            KindLabel = kind,
            lblIsVR = rating,
            lblHeader = name,
            lblDescr = text,
            Offer = offer,
            EmptyButton = empty,
            ShowAutoRefill = isOn => look.IsOn = isOn,
        };
        return screen.With(page);
    }

    private static Node Entry(Action clicked, out BoosterUI entry)
    {
        var icon = new Icon();
        var shine = SelectionGlow.Build(38);
        var tile = Kit.Column().Gap(9).CrossAlign(0).Align(0).Size(88, 104).Clickable(clicked).Named("Entry").And(
            new Node("Icon").Size(36, 36).And(shine, new Node("Sign") { icon }.Fill()),
            Kit.Text(out var effect, Theme.Small, weight: FontWeight.SemiBold),
            Parts.Icon(IconSet.Lock, 18, Theme.Soft).Pin(1, 1, 7, 7).As(out var padlock),
            Parts.Chosen().As(out var mark));
        entry = new()
        {
            BoosterText = effect,
            Icon = icon,
            UnlockedColor = Theme.Action,
            LockedColor = Theme.Faint,
            Lock = padlock,
            Mark = mark,
            BoosterEmitter = shine,
        };
        return tile.With(entry);
    }
}
