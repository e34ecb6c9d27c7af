using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The platoons among the players of a room.</summary>
public sealed class TeamList
{
    private readonly List<Team> _teams = [];

    public TeamList(IEnumerable<string> records)
    {
        foreach (var record in records)
        {
            var id = PlayerNames.GetTeam(record);
            if (id <= 0) continue;
            if (_teams.Find(team => team.TeamId == id) is not { } team) _teams.Add(team = new(id));
            team.Add(record);
        }
    }

    public IEnumerable<Team> TeamsByStrength => _teams.Order(new TeamStrenghtComparer());
}
