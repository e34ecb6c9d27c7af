namespace Fenwaith.Game;

/// <summary>The boosters that a player owns for a vehicle, those in its slots, and which slots are refilled automatically.</summary>
public sealed class BoosterRecord
{
    public const int SlotCount = 4;

    private readonly BoosterId[] _slots;
    private readonly bool[] _autoRefills;
    private readonly List<BoosterId> _ownedBoosters = [];

    /// <param name="text">The profile's text "slots/owned/refills". Each part is a list separated by commas. Missing or
    /// invalid parts count as empty.</param>
    public BoosterRecord(string text)
    {
        var lists = Records.Split(StringUtils.TrimBackslashes(text), Separator.Group);
        _slots = Array.ConvertAll(ParseSlots(0), static number => (BoosterId)number);
        if (lists.Length > 1)
            foreach (var number in StringUtils.ToIntArrayByComma(lists[1])) Add((BoosterId)number);
        _autoRefills = Array.ConvertAll(ParseSlots(2), ConvertUtils.IntToBool);

        int[] ParseSlots(int listIndex) => StringUtils.ToIntArrayByComma(lists.ElementAtOrDefault(listIndex), SlotCount);
    }

    public IReadOnlyList<BoosterId> Slots => _slots; // empty slots contain BoosterId.Empty

    public BoosterId this[SlotId slot]
    {
        get => _slots[GetIndex(slot)];
        set => _slots[GetIndex(slot)] = value;
    }

    public bool IsAutoRefill(SlotId slot) => _autoRefills[GetIndex(slot)];
    public void SetAutoRefill(SlotId slot, bool isOn) => _autoRefills[GetIndex(slot)] = isOn;

    public bool Owns(BoosterId booster) => _ownedBoosters.Contains(booster);

    public void Add(BoosterId booster)
    {
        if (booster != BoosterId.Empty && !Owns(booster)) _ownedBoosters.Add(booster);
    }

    /// <summary>Removes a booster, also from every slot that contains it.</summary>
    public void Remove(BoosterId booster)
    {
        _ownedBoosters.Remove(booster);
        for (var i = 0; i < SlotCount; i++)
            if (_slots[i] == booster) _slots[i] = BoosterId.Empty;
    }

    public override string ToString() => Records.Join(Separator.Group,
        StringUtils.JoinByComma(Array.ConvertAll(_slots, static id => (int)id)),
        StringUtils.JoinByComma([.. _ownedBoosters.Select(static id => (int)id)]),
        StringUtils.JoinByComma(Array.ConvertAll(_autoRefills, ConvertUtils.BoolToInt)));

    private static int GetIndex(SlotId slot) => (int)slot - 1;
}
