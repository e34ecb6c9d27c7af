using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Lifetime battle statistics, stored as comma-separated text. Beware: setting a total adds the value to it instead of replacing it.
/// </summary>
public abstract class BattleRecord
{
    private const int DateFields = 4;

    private DateTime _lastBattle;
    private readonly int[] _counts;

    /// <param name="counts">Number of totals in the record, at least four.</param>
    private protected BattleRecord(int counts) => _counts = new int[counts];

    /// <summary>Date of the first battle, or the default date if there hasn't been one.</summary>
    public DateTime FirstBattle { get; set; }

    public DateTime LastBattle
    {
        get => _lastBattle;
        set
        {
            _lastBattle = value;
            if (FirstBattle == default) FirstBattle = value;
        }
    }

    public int Battles { get => Count(0); set => Add(0, value); }
    public int Wins { get => Count(1); set => Add(1, value); }
    public int Kills { get => Count(2); set => Add(2, value); }
    public int Damage { get => Count(3); set => Add(3, value); }

    private protected int Count(int index) => _counts[index];
    private protected void Add(int index, int value) => _counts[index] = MathUtils.ClampCount((long)_counts[index] + value);

    public string ToDaoString()
    {
        string[] dates =
        [
            ConvertUtils.ToStringDate(FirstBattle), ConvertUtils.ToStringTime(FirstBattle),
            ConvertUtils.ToStringDate(LastBattle), ConvertUtils.ToStringTime(LastBattle),
        ];
        var counts = _counts.Select(static count => count.ToString(CultureInfo.InvariantCulture));
        return Records.Join(Separator.Item, dates.Concat(counts));
    }

    /// <summary>Restores the statistics from their stored text. Totals that are missing in the text keep their values.</summary>
    public void RestoreFromDaoString(string daoString)
    {
        var fields = Records.Split(daoString, Separator.Item);
        if (fields.Length >= 2) FirstBattle = ConvertUtils.StrDateAndTimeToDateTime(fields[0], fields[1]);
        if (fields.Length >= DateFields) _lastBattle = ConvertUtils.StrDateAndTimeToDateTime(fields[2], fields[3]);
        for (var i = DateFields; i < Math.Min(fields.Length, DateFields + _counts.Length); i++)
            _counts[i - DateFields] = MathUtils.ClampCount(ConvertUtils.StringToInt(fields[i]));
    }
}
