namespace Fenwaith.Game;

/// <summary>What a bot is doing now, such as driving somewhere and firing at an enemy at the same time.</summary>
internal sealed class BotCommands(AIController bot)
{
    private readonly List<AICommand> _commands = [];
    public IReadOnlyList<AICommand> All => _commands;

    /// <summary>Begins a command. Does nothing while the bot is stopped.</summary>
    public void Begin(AICommand command)
    {
        if (!bot.IsStarted) return;
        _commands.Add(command);
        command.Begin(bot);
        bot.Pursuit.ActiveState?.OnCommand(command);
    }

    /// <summary>Finds the first unfinished command of the given type. Null if there is none.</summary>
    public T? Find<T>() where T : AICommand
    {
        foreach (var command in _commands)
            if (command is T { IsFinished: false } activeCommand) return activeCommand;
        return null;
    }

    public void Finish<T>() where T : AICommand => Find<T>()?.Finish();

    public void FinishAll()
    {
        foreach (var command in _commands) command.Finish();
        _commands.Clear();
    }

    /// <summary>Updates all commands and removes finished ones. A bot without an enemy in sight looks around.</summary>
    public void Update()
    {
        if (bot.Vision.Target == null && Find<AICommand_LookAround>() == null) Begin(new AICommand_LookAround());
        for (var i = 0; i < _commands.Count;)
        {
            if (!_commands[i].IsFinished) _commands[i].Update();
            if (_commands[i].IsFinished) _commands.RemoveAt(i);
            else i++;
        }
    }
}
