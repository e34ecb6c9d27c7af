namespace Fenwaith.Game;

/// <summary>Page for choosing a booster for one of the selected vehicle's four slots.</summary>
public sealed class BoosterSlotPaneluUI : HangarPage
{
    /// <summary>Delay of the effect behind a booster, until the page has slid in and the player has noticed the boosters.</summary>
    private const double SecondsBeforeEffect = 0.833;

    public static BoosterSlotPaneluUI? Instance => Registry<BoosterSlotPaneluUI>.Newest;

    public required IReadOnlyList<BoosterSlotuUI> Slots { get; init; }
    public required IReadOnlyList<BoosterUI> Entries { get; init; }
    public required Label KindLabel { get; init; }

    /// <summary>Combined rating of the vehicle and its weapons, which unlocks the stronger boosters.</summary>
    public required Label lblIsVR { get; init; }
    public required Label lblHeader { get; init; }
    public required Label lblDescr { get; init; }
    public required Offer Offer { get; init; }
    public required Node EmptyButton { get; init; }

    /// <summary>Shows whether the slot is refilled automatically.</summary>
    public required Action<bool> ShowAutoRefill { get; init; }

    protected override SwipeType TypeOfSwipe => SwipeType.Horizontal;

    private SlotId _slot = SlotId.slot01;
    private BoosterId _selected;
    private BoosterManagerUUI _boosters = null!;
    private Routine? _effect;

    public void Open(SlotId slot)
    {
        if (ShowNow && slot == _slot)
        {
            HidePanel();
            return;
        }
        _slot = slot;
        _selected = BoosterId.Empty;
        if (ShowNow) Refresh();
        else ShowPanel();
        PlayEffect(SecondsBeforeEffect);
    }

    protected override void OnOpened() => GarageManager.Instance?.ShowBesidePanel();

    protected override void Show()
    {
        var tankId = UserSettings.Instance.SelectedTankId;
        _boosters = new(tankId);
        var inSlot = _boosters.GetSlotBooster(_slot)!;
        BoosteruUI[] offered = [.. BoosterTexts.GetBoosters(_slot, tankId)];
        if (_selected == BoosterId.Empty) _selected = inSlot.IsEmpty ? offered[0].Id : inSlot.Id;
        foreach (var slot in Slots) slot.Setup(_boosters, _slot);
        for (var i = 0; i < Entries.Count; i++)
        {
            var booster = offered[i];
            Entries[i].Show(booster, _boosters.IsLocked(booster), isChosen: booster.Id == _selected);
        }
        KindLabel.Text = BoosterTexts.KindOf(_slot);
        lblIsVR.Text = UpgradeRating.ToUiNumber(VehicleSummary.GetRating(tankId));
        EmptyButton.IsOn = !inSlot.IsEmpty;
        ShowAutoRefill(_boosters.IsAutoRefill(_slot));
        ShowSelected(isInSlot: inSlot.Id == _selected);
    }

    /// <summary>Shows what the selected booster does and how the player can get it.</summary>
    private void ShowSelected(bool isInSlot)
    {
        var booster = Selected;
        lblHeader.Text = BoosterTexts.NameOf(_selected);
        lblDescr.Text = BoosterTexts.DescriptionOf(booster);
        if (isInSlot) Offer.Hide();
        else if (_boosters.IsLocked(booster))
        {
            var rating = UpgradeRating.ToUiNumber(_boosters.GetLockVR(booster));
            Offer.ShowRefusal(Words.OpensAtRating.With(rating));
        }
        else if (_boosters.IsPurchased(_selected)) Offer.ShowAction(Words.Equip, OnClickEquipButton);
        else Offer.ShowPrice(Words.BuyAndEquip, booster.Price, OnClickBuyButton);
    }

    private BoosteruUI Selected => BoosteruUI.CreateBooster(_selected, UserSettings.Instance.SelectedTankId);

    public void OnClickBooster(int entry)
    {
        _selected = Entries[entry].Id;
        Refresh();
        PlayEffect();
    }

    /// <summary>Restarts the effect behind the selected booster.</summary>
    private void PlayEffect(double after = 0)
    {
        _effect?.Stop();
        foreach (var entry in Entries) entry.BoosterEmitter.IsOn = false;
        _effect = After(after,
            () => Entries.FirstOrDefault(entry => entry.Id == _selected)?.BoosterEmitter.IsOn = true);
    }

    public void OnClickBuyButton()
    {
        var booster = Selected;
        if (_boosters.IsPurchased(booster.Id) || _boosters.IsLocked(booster) || !_boosters.Purchase(booster))
        {
            Refresh();
            return;
        }
        MenuManager.Instance?.PlayAudioCashRegen();
        OnClickEquipButton();
    }

    public void OnClickEquipButton()
    {
        _boosters.SetBoosterToSlot(_slot, Selected);
        HidePanel();
    }

    public void OnClickEmptyBooster()
    {
        _boosters.SetBoosterToSlot(_slot, BoosteruUI.CreateBooster(BoosterId.Empty, UserSettings.Instance.SelectedTankId));
        HidePanel();
    }

    public void OnClickAutoRefill(bool isOn) => _boosters.SetSlotAutoRefill(_slot, isOn);
}
