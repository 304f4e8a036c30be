// One world runs at a time, and it belongs to its thread.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
