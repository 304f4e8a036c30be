using Sdk.Tests.State;

// The test host runs the tests. This entry point is for tests that start a second process.
PowerCuts.Play(args);
