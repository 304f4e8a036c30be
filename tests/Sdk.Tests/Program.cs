using Sdk.Tests.State;

// Tests are run by their own host. This is for those that need a second process.
PowerCuts.Play(args);
