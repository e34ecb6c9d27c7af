using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class HitPointBarTests
{
    [Fact]
    public void Health_bar_briefly_shows_damage_seen_by_the_player()
    {
        using var field = new Battlefield();
        var (seen, other) = (field.AddVehicle(Tanks.Mosquito), field.AddVehicle(Tanks.Mosquito, x: 520));
        seen.MaxHP = other.MaxHP = 100;
        var bar = new HitPointBar { Left = new(), Lost = new() };
        Scenes.Root.Add(new Node("Bar") { bar });

        AssertShows(seen, hitPoints: 80, lost: 0);
        AssertShows(seen, hitPoints: 50, lost: 30);
        AssertShows(seen, hitPoints: 50, lost: 0, after: 1.2);
        AssertShows(seen, hitPoints: 90, lost: 0); // the vehicle was repaired
        AssertShows(seen, hitPoints: 60, lost: 30);
        AssertShows(other, hitPoints: 40, lost: 0);
        AssertShows(seen, hitPoints: 60, lost: 0);
        bar.Hide();
        AssertShows(seen, hitPoints: 20, lost: 0);

        void AssertShows(VehicleController vehicle, int hitPoints, int lost, double after = 0.1)
        {
            vehicle.CurrentHP = hitPoints;
            bar.Show(vehicle, Color.White);
            field.Advance(after);
            Assert.Equal(hitPoints / 100f, bar.Left.Fill, tolerance: 0.001f);
            Assert.Equal(lost / 100f, MathF.Max(0, bar.Lost.Fill - bar.Left.Fill), tolerance: 0.001f);
        }
    }
}
