namespace Fenwaith.Game;

public static class AIGoalFactory
{
    /// <summary>Creates a goal by its name in <see cref="AISettings"/>. Returns null if the name is unknown.</summary>
    public static AIGoal? CreateByName(string name)
    {
        switch (name)
        {
            case nameof(AIGoal_Guard): return new AIGoal_Guard();
            case nameof(AIGoal_Attack): return new AIGoal_Attack();
            case nameof(AIGoal_Wingman): return new AIGoal_Wingman(humanTankController: null);
            default:
                Log.Error($"Failed to create AIGoal: {name}");
                return null;
        }
    }
}
