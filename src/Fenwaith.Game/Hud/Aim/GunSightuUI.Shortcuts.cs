namespace Fenwaith.Game;

// Shortcuts to the displays of the gun sight.
public sealed partial class GunSightuUI
{
    public Label? reloadTime => Reload.TimeLabel;
    public IReadOnlyList<Gauge> reloadTimeIndicator => Reload.Gauges;
    public Color colorEmpty => Reload.LoadingColor;
    public Color colorFull => Reload.ReadyColor;
    public Gauge BurstFull => Burst.RemainingShots;
    public Gauge BurstEmpty => Burst.AllShots;
    public int ShotsInSprite => Burst.ShotsPerGauge;
    public IReadOnlyList<Gauge> HpIndicator => Status?.HealthGauges ?? [];
    public Color HPcolorEmpty => Status?.HealthColors.Low ?? default;
    public Color HPcolorMedium => Status?.HealthColors.Medium ?? default;
    public Color HPcolorFull => Status?.HealthColors.High ?? default;
    public Label? tankHP => Status?.HealthLabel;
    public Label? speed => Status?.SpeedLabel;
    public void Reset() => Status?.Reset();
}
