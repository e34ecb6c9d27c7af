// One process holds one game, and its managers are static.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
