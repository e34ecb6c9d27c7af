namespace Fenwaith.Game;

/// <summary>Describes what the boosters do.</summary>
public static class BoosterTexts
{
    private static readonly Phrase _damageText = new("+{0}% cannon damage for one battle.", "+{0}% к урону пушки на один бой.");
    private static readonly Phrase _armorText = new("+{0}% hit points for one battle.", "+{0}% к прочности машины на один бой.");
    private static readonly Phrase _speedText = new("+{0}% speed for one battle.", "+{0}% к скорости на один бой.");
    private static readonly Phrase _fuelText = new("+{0}% speed for one battle. Fires on your vehicle go out at once.", "+{0}% к скорости на один бой. Пожар на машине сразу гаснет.");
    private static readonly Phrase _viewRangeText = new("+{0} m view range for one battle.", "+{0} м к дальности обзора на один бой.");
    private static readonly Phrase _zoomText = new("+{0} m view range and +{1}% scope zoom for one battle.", "+{0} м к дальности обзора и +{1}% к увеличению прицела на один бой.");

    private static readonly Phrase _ammunition = new("Ammunition", "Снаряды"), _armor = new("Armor plates", "Бронелисты");
    private static readonly Phrase _engine = new("Engine", "Двигатель"), _optics = new("Optics", "Оптика");

    /// <summary>Returns what all boosters for a slot are called.</summary>
    public static Phrase GetSlotName(SlotId slot) => slot switch
    {
        BoosterSlot.Ammunition => _ammunition,
        BoosterSlot.Armor => _armor,
        BoosterSlot.Engine => _engine,
        _ => _optics,
    };

    public static string GetEffectText(BoosterKind booster)
    {
        if (booster.Id == BoosterId.Empty) return "";
        if (booster.ExtraViewRangeMetres > 0) return "+" + UiText.Metres.Format(booster.ExtraViewRangeMetres);
        return string.Create(CultureInfo.InvariantCulture, $"+{GetEffectPercent(booster)}%");
    }

    /// <param name="vehicleFieldOfView">Field of view, in degrees, of the scope that the vehicle has without a booster.</param>
    public static string GetDescription(BoosterKind booster, float vehicleFieldOfView) => booster switch
    {
        { DamageFactor: > 0 } => _damageText.Format(GetEffectPercent(booster)),
        { ArmorFactor: > 0 } => _armorText.Format(GetEffectPercent(booster)),
        { PutsOutFires: true } => _fuelText.Format(GetEffectPercent(booster)),
        { SpeedFactor: > 0 } => _speedText.Format(GetEffectPercent(booster)),
        _ => GetOpticsDescription(booster, vehicleFieldOfView),
    };

    private static string GetOpticsDescription(BoosterKind booster, float vehicleFieldOfView)
    {
        var zoomPercent = GetPercentAbove1(vehicleFieldOfView / booster.ScopeFieldOfView);
        return zoomPercent > 0
            ? _zoomText.Format(booster.ExtraViewRangeMetres, zoomPercent)
            : _viewRangeText.Format(booster.ExtraViewRangeMetres); // the vehicle's own scope is at least as strong
    }

    private static int GetEffectPercent(BoosterKind booster) =>
        GetPercentAbove1(Math.Max(booster.DamageFactor, Math.Max(booster.ArmorFactor, booster.SpeedFactor)));

    private static int GetPercentAbove1(float factor) => (int)MathF.Round((factor - 1) * 100);
}
